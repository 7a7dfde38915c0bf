/*
 * Shows how a class stands in one discipline, lets the teacher save that state as a named report,
 * and lists earlier reports and the year's sessions. loadReports gathers the three parts,
 * useRecords holds them, and ModulePage hands them to the layout once read. Summary draws both the
 * current state and a saved report, which is why its input is partial: a stored report may lack
 * fields that a fresh summary has.
 */
import { CircleCheck, Clock, Save } from 'lucide';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import { formatFullDate } from '../../../core/days';
import { mapIn, type JsonMap } from '../../../data/json';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { Sheet } from '../../../ui/Sheet';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { normaliseClockText } from '../../timetable';
import { classSummary, distributionKeyLabel, type ClassSummary } from '../evaluations/summaries';
import { createRecord, editRecords, isCpSupport, listRecords, type ModuleContext } from '../module/moduleContext';
import { ModulePage, type ModuleScreenProps } from '../module/ModulePage';
import { useRecords } from '../module/useRecords';
import { ofDiscipline } from '../records/history';
import { listSessions, slotStatusLabel, type SessionRecord } from '../records/sessions';
import css from './ReportsScreen.module.css';

/**
 * The three reads run side by side, and the page needs all of them: if one fails, the whole load
 * fails. Reports are listed for the class as a whole, so they are narrowed to the discipline
 * afterwards, whereas the other two calls receive the discipline directly.
 */
async function loadReports(context: ModuleContext, discipline: string) {
  const [summary, reports, sessions] = await Promise.all([
    classSummary(context, discipline),
    listRecords(context, 'bilan'),
    listSessions(context, discipline),
  ]);
  return { summary, reports: ofDiscipline(reports, discipline), sessions };
}

/** Where the class stands in a discipline, what was noted of it before, and the sessions of the year. */
export default function ReportsScreen({ context, discipline }: ModuleScreenProps) {
  const { navigator, platform } = useApp();
  const read = useRecords(context, () => loadReports(context, discipline));
  // Takes the summary that is on screen when the button is drawn. The report therefore keeps the
  // figures the teacher was looking at, and nothing is counted again at the time of saving.
  const save = (summary: ClassSummary) => async () => {
    const periode = await askText(navigator, {
      ...{ title: 'Enregistrer le bilan', label: 'Période', confirm: 'Enregistrer' },
      initial: `Bilan du ${formatFullDate(platform.clock.today())}`,
    });
    // Undefined means that the question was left without an answer; nothing is written then.
    if (periode === undefined) return;
    // The figures are copied into the record, so the report stays as it was when later evaluations
    // change the class. The discipline has to be stored with them, because ofDiscipline sorts the
    // reports by it.
    const donnees = { discipline, periode, contenu: { ...summary }, commentaire: null };
    await editRecords(context, (editing) => createRecord(editing, { type: 'bilan', donnees }));
  };
  // Saved reports are read with fallbacks throughout: a missing count shows as 0, a missing title
  // as empty text, and missing content as an empty summary. The sessions are shown in reverse of
  // the order they were loaded in; toReversed works on a copy, so the loaded list keeps its order
  // across repaints.
  return (
    <ModulePage context={context} title={read.value ? 'Bilans et historiques' : 'Bilans'} of={read}>
      {({ summary, reports, sessions }) => (
        <>
          <SectionCard title={isCpSupport(context) ? 'États des acquisitions observées' : 'Niveaux actuels'}>
            <Summary context={context} of={summary} />
          </SectionCard>
          <BigButton icon={Save} label="Enregistrer ce bilan" onTap={save(summary)} />
          <section>
            <SectionTitle text="Bilans enregistrés" />
            <SurfaceCard>
              {reports.length === 0 && <p className="body-text">Aucun.</p>}
              <ul className={css.rows}>
                {reports.map(({ id, donnees: { periode, contenu } }) => (
                  <li key={id}>
                    <button
                      type="button"
                      className={`ink ${css.report}`}
                      onClick={() =>
                        void navigator.show(<ReportSheet context={context} title={periode ?? ''} of={contenu ?? {}} />)
                      }
                    >
                      <span className="emphasis">{periode}</span>
                      <span className="body-text">
                        {counted(Number(contenu?.['seances_effectuees'] ?? 0), 'séance effectuée')}
                      </span>
                    </button>
                  </li>
                ))}
              </ul>
            </SurfaceCard>
          </section>
          <section>
            <SectionTitle text="Historique des séances" />
            <SurfaceCard>
              {sessions.length === 0 && <p className="body-text">Aucune séance programmée.</p>}
              <ul className={css.rows}>
                {sessions.toReversed().map((session) => (
                  <SessionRow key={session.id} of={session} />
                ))}
              </ul>
            </SurfaceCard>
          </section>
        </>
      )}
    </ModulePage>
  );
}

interface SummaryProps {
  context: ModuleContext;
  /** As it is now, or as a report of any phone has kept it. */
  of: Partial<ClassSummary>;
}
/**
 * Each count falls back to 0, so an old or partial report still gives a full sentence. The plural
 * 'non réalisées' is passed in full.
 */
const Summary = ({ context, of }: SummaryProps) => (
  <>
    <Distribution context={context} of={mapIn(of.repartition)} />
    <p className={css.sessions}>
      Séances&nbsp;: {counted(of.seances_effectuees ?? 0, 'effectuée')}, {counted(of.seances_prevues ?? 0, 'prévue')},{' '}
      {counted(of.seances_non_realisees ?? 0, 'non réalisée', 'non réalisées')}
    </p>
  </>
);

/**
 * Takes the title for the sheet and passes the rest on to Summary unchanged.
 */
const ReportSheet = ({ title, ...of }: SummaryProps & { title: string }) => (
  <Sheet title={title}>
    <Summary {...of} />
  </Sheet>
);

/**
 * A bar's width is its share of the total: counts of 3 and 1 give 75% and 25%. With rows whose
 * counts are all 0 the width is set to 0%, since dividing by the total would give NaN. A map
 * without keys shows a sentence instead of an empty list.
 */
function Distribution({ context, of }: { context: ModuleContext; of: JsonMap }) {
  // Values may come from a stored record, so whatever does not convert to a number counts as 0 and
  // cannot spoil the sum.
  const rows = Object.entries(of).map(([key, count]) => [key, Number(count) || 0] as const);
  const total = rows.reduce((sum, [, count]) => sum + count, 0);
  if (rows.length === 0) return <p className="body-text">Aucune donnée.</p>;
  return (
    <ul className={css.distribution}>
      {rows.map(([key, count]) => (
        <li key={key} className={css.part}>
          <span>{distributionKeyLabel(context, key)}</span>
          <span className={css.track}>
            <span className={css.bar} style={{ width: `${total > 0 ? (count / total) * 100 : 0}%` }} />
          </span>
          <span className={css.count}>{count}</span>
        </li>
      ))}
    </ul>
  );
}

/**
 * Only a session marked 'effectuee' gets the check mark. Planned and missed ones share the clock,
 * and the status text beside it tells them apart. Missing observations are filtered out, so no
 * separator is left dangling.
 */
const SessionRow = ({ of: { donnees } }: { of: SessionRecord }) => (
  <li className={css.session}>
    <AppIcon icon={donnees.statut === 'effectuee' ? CircleCheck : Clock} size={20} colour="var(--accent)" />
    <div>
      <p className="emphasis">
        {formatFullDate(donnees.date ?? '')} · {normaliseClockText(donnees.debut ?? '')}
      </p>
      <p className="body-text">{[slotStatusLabel(donnees.statut), donnees.observations].filter(Boolean).join(' · ')}</p>
    </div>
  </li>
);
