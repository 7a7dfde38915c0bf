/*
 * Tells how many of the school's classes are attached and lets the director declare how many there
 * are in all. The typed number is checked, sent to the backend and then put into the shown answer
 * through `reload`, so the card changes without waiting for a new dashboard. A rejected number or
 * a failed request becomes a `RuleError` for the dialog, and nothing is patched.
 */
import type { Received } from '../../../api/answerForm';
import type { Coverage, DashboardAnswer } from '../../../core/directorAnswers';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { RuleError } from '../../../core/errors';
import { typedNumber } from '../../../core/numbers';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { directorStatus, needsAnswer, type Reload } from '../../direction';
import { coverageText } from './dashboardTexts';

interface CoverageCardProps {
  coverage: Received<Coverage>;
  /** What is to be done while the school has no class, or not all of this year's. */
  newYear: string | undefined;
  offline: boolean;
  reload: Reload<Received<DashboardAnswer>>;
}

/** How much of the school the attached classes are; the director tells how many there are in all. */
export function CoverageCard({ coverage, newYear, offline, reload }: CoverageCardProps) {
  const { api } = useApp().service(directorStatus);
  const { navigator } = useRoute();
  const known = typeof coverage.classes_declarees === 'number';
  // 13 attached classes for 12 declared turn the text into an error line; 12 for 12 do not.
  // Without a declared number there is nothing to exceed.
  const isOver = known && (coverage.classes_rattachees ?? 0) > coverage.classes_declarees!;
  const declare = async (typed: string) => {
    // Where `typedNumber` gives nothing, Infinity stands in, so the one test below refuses
    // unreadable text and 10000 alike, while 9999 passes.
    const classes_declarees = typedNumber(typed, { whole: true }) ?? Infinity;
    if (classes_declarees > 9999) throw new RuleError('Indiquez un nombre entier.');
    await api.declareClassCount(classes_declarees).catch((failure: unknown) => {
      throw new RuleError(directorErrorText(failure));
    });
    // `reload` replaces `couverture` as a whole, so the former one is spread first to keep the
    // number of attached classes.
    void reload({ couverture: { ...coverage, classes_declarees } });
  };
  const askDeclaredClasses = () =>
    askText(navigator, {
      title: "Nombre de classes de l'établissement",
      label: 'Toutes les classes, rattachées ou non',
      confirm: 'Enregistrer',
      keyboard: 'numeric',
      initial: known ? String(coverage.classes_declarees) : '',
      send: declare,
    });
  return (
    <SurfaceCard>
      {isOver ? (
        <ErrorLine message={coverageText(coverage)} />
      ) : (
        <p className="body-text">{frenchSpaces(coverageText(coverage))}</p>
      )}
      {newYear && <p className="emphasis">{frenchSpaces(newYear)}</p>}
      <TextButton
        label={known ? 'Modifier le nombre de classes' : 'Indiquer le nombre de classes'}
        unavailable={offline && needsAnswer}
        onTap={askDeclaredClasses}
      />
    </SurfaceCard>
  );
}
