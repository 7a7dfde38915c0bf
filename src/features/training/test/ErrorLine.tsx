import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './ErrorLine.module.css';

/** What went wrong with the test, or what becomes of the answers. */
export const ErrorLine = ({ message }: { message: string | undefined }) =>
  message && (
    <p className={css.error} role="alert" data-testid="formation_erreur_test">
      {frenchSpaces(message)}
    </p>
  );
