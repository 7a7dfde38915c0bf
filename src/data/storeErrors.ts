import { AppError, RuleError, SqlError, SQLITE_FULL } from '../core/errors';

/** A store that cannot be opened or written now. */
export class StoreError extends AppError {
  override name = 'StoreError';
}

/** An edit that cannot be accepted: its target is missing or its input is wrong. Nothing was written. */
export class StoreValidationError extends RuleError {
  override name = 'StoreValidationError';
}

export const isFullPhone = (failure: unknown): boolean => failure instanceof SqlError && failure.code === SQLITE_FULL;
