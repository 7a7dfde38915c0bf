import type { Ref } from 'react';
import css from './ErrorLine.module.css';
import { frenchSpaces } from './frenchSpaces';

interface ErrorLineProps {
  message: string | undefined;
  ref?: Ref<HTMLParagraphElement>;
  testId?: string;
}

/** Why a form can't be sent or kept; nothing while all is well. */
export const ErrorLine = ({ message, ref, testId }: ErrorLineProps) =>
  message && (
    <p ref={ref} className={css.error} role="alert" data-testid={testId}>
      {frenchSpaces(message)}
    </p>
  );
