import { directorErrorText } from '../../../api/directorApi';
import { AppError, NoConnectionError } from '../../../core/errors';

/** Rules and the phone's storage have their own sentences. */
export const reportErrorText = (failure: unknown): string =>
  failure instanceof AppError && !(failure instanceof NoConnectionError) ? failure.message : directorErrorText(failure);
