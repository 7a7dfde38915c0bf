/*
 * Holds the notices around a sheet: the advice to read it again, the warnings that came with it,
 * and the confirmation of its validation. They keep no state; whoever renders them decides when
 * they appear.
 */
import { BadgeCheck, TriangleAlert } from 'lucide';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { cellText } from '../model/cellText';
import css from './SheetNotices.module.css';
import { AppIcon } from '../../../ui/icons/AppIcon';

/**
 * The visible sentence is split by bold text, so the label gives assistive technology the advice
 * in one piece.
 */
export const ReadAgainBanner = () => (
  <div
    className={css.banner}
    role="note"
    aria-label="Attention : cette fiche peut contenir des erreurs. Relisez et adaptez la fiche avant validation."
  >
    <AppIcon icon={TriangleAlert} size={26} />
    <p>
      Relisez et <b>adaptez la fiche</b>
      {frenchSpaces(' avant validation : elle peut contenir des erreurs.')}
    </p>
  </div>
);

/**
 * An empty list gives false, which React renders as nothing, so the heading never stands alone.
 * Warnings may be of any type and are turned into text by cellText.
 */
export const Warnings = ({ warnings }: { warnings: readonly unknown[] }) =>
  warnings.length > 0 && (
    <div className={css.warnings}>
      <b>Avertissements :</b>
      {warnings.map((warning, index) => (
        <p key={index}>{cellText(warning)}</p>
      ))}
    </div>
  );

/**
 * The status role lets a screen reader announce the confirmation when it replaces the validation
 * button.
 */
export const ValidatedStrip = () => (
  <div className={css.validated} role="status" data-testid="confirmation_validation">
    <AppIcon icon={BadgeCheck} size={28} />
    <div>
      <b>Fiche validée. Le PDF est enregistré.</b>
      <p>Toute nouvelle correction demandera une nouvelle validation.</p>
    </div>
  </div>
);
