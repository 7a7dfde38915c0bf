/*
 * Gathers the documents of a school: the monthly report, which opens in any case, and those made
 * by the server, which need a connection. The latter come from the shared list of pages and from
 * four documents about a period. Choosing a year decides which dashboard is read, and that
 * dashboard gives the periods on offer. Year and period then go along with each export request.
 * The choices live in the components, so going offline, which takes them off the screen, also
 * resets them.
 */
import type { Received } from '../../../api/answerForm';
import type { DashboardAnswer } from '../../../core/directorAnswers';
import { CalendarDays, ChartColumn, Lock, Table2, TrendingUp, Users } from 'lucide';
import { useState, type ReactNode } from 'react';
import { useApp } from '../../../app';
import { evaluationPeriods } from '../../../core/evaluations';
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { DirectorTabProps } from '../home/tabs';
import { useDirectorAnswer, DirectorNotice, type Establishment } from '../../direction';
import css from './documents.module.css';
import { ExportFormatButtons } from './ExportFormatButtons';
import { pages } from './pages';
import { PersonnelExportButtons } from './PersonnelExportButtons';
import { useSchoolExport } from './useSchoolExport';

/** All that a director reads or makes as a document. */
export function DirectorExportsScreen({ direction, offline }: DirectorTabProps) {
  const { navigator } = useApp();
  const { etablissement: school = {} } = direction;
  return (
    <>
      <DocumentCard
        icon={CalendarDays}
        title="Rapport mensuel du directeur"
        text="Préparez le rapport administratif du mois : effectifs, personnel et établissement déjà préremplis, brouillon enregistré même sans connexion, finalisation, archives, PDF et Word."
        button="Ouvrir"
        onOpen={() => void navigator.open(routes.monthlyReports, { direction })}
        testId="ouvrir_rapport_mensuel"
      />
      {offline ? (
        <DirectorNotice icon={Lock} text="Les autres documents sont produits par le serveur : reconnectez-vous." />
      ) : (
        <ServerDocuments school={school} />
      )}
    </>
  );
}

/**
 * Mounted only while online, so its dashboard request and export buttons do not exist offline. The
 * page's own button and the personnel exports can stand on the same card.
 */
function ServerDocuments({ school }: { school: Establishment }) {
  const { navigator } = useApp();
  return (
    <>
      {pages.map(({ open, document, ...card }) => (
        <DocumentCard key={card.title} {...card} onOpen={() => void open(navigator, school)}>
          {document && <PersonnelExportButtons {...document} school={school} />}
        </DocumentCard>
      ))}
      <PeriodDocuments school={school} />
    </>
  );
}

/**
 * The first entry of each row is the document's name in the export request, so it must stay as the
 * server knows it; the title is only for the screen.
 */
const ofPeriod = [
  ['effectifs', "Rapport d'effectifs", Users],
  ['recapitulatif', 'Tableau récapitulatif des classes', Table2],
  ['statistiques', 'Statistiques scolaires', ChartColumn],
  ['rapport', "Rapport consolidé de l'établissement", TrendingUp],
] as const;

/** Documents about one evaluation or a whole year, also of the years before. */
function PeriodDocuments({ school }: { school: Establishment }) {
  const [chosen, setChosen] = useState<string>();
  const id = String(school.id);
  // This answer serves twice: it lists the years to choose from, and it is the dashboard for the
  // present year.
  const { value: present } = useDirectorAnswer(id, 'tableau', (api) => api.fetchDashboard());
  const years = present?.data.annees ?? [];
  // Picking the present year again counts as no choice. If the school is in 2026-2027 and that
  // year is chosen, year is undefined and the requests go out without one.
  const year = chosen === school.annee_scolaire ? undefined : chosen;
  // With fewer than two years this is false, which React draws as nothing.
  const choice = years.length > 1 && (
    <Select
      name="Année scolaire"
      options={years.map((one) => ({ value: one, label: one }))}
      value={chosen ?? school.annee_scolaire}
      onChange={setChosen}
    />
  );
  if (!year) return <DocumentsOfYear school={school} dashboard={present?.data} choice={choice} />;
  // The key makes React start afresh for each past year, so a period chosen in one year does not
  // carry over to the next.
  return <PastYear key={year} school={school} year={year} choice={choice} />;
}

interface YearProps {
  school: Establishment;
  /** Of the year. */
  choice: ReactNode;
}

function PastYear({ year, ...given }: YearProps & { year: string }) {
  const { school } = given;
  // The year is part of the name of the answer, which keeps it apart from the present dashboard
  // and from the other years.
  const { value } = useDirectorAnswer(String(school.id), `tableau|annee|${year}`, (api) =>
    api.fetchDashboard({ year }),
  );
  // A past year shows only the pages that have a document to export, without the button that opens
  // the page.
  return (
    <DocumentsOfYear {...given} year={year} dashboard={value?.data}>
      {pages.map(
        ({ document, icon, title }) =>
          document && (
            <DocumentCard key={title} icon={icon} title={title}>
              <PersonnelExportButtons {...document} school={school} year={year} />
            </DocumentCard>
          ),
      )}
    </DocumentsOfYear>
  );
}

interface DocumentsOfYearProps extends YearProps {
  /** Nothing for the present one. */
  year?: string;
  dashboard: Received<DashboardAnswer> | undefined;
  children?: ReactNode;
}
function DocumentsOfYear({ school, choice, year, dashboard, children }: DocumentsOfYearProps) {
  // One hook serves all the cards of the period, so they share the same running state.
  const { run, running } = useSchoolExport(school);
  const [chosen, setChosen] = useState<string>();
  const periods = evaluationPeriods(dashboard?.periodes_disponibles ?? []).map(([value, label]) => ({ value, label }));
  // The director's own choice goes first, then the period of the dashboard, then the whole year.
  // While the dashboard is still loading, only the last one is left.
  const wanted = chosen ?? dashboard?.periode?.type_evaluation ?? 'ANNUEL';
  // A wanted period that this year does not have gives way to the first on offer. The list must
  // therefore hold at least one period, even before the dashboard is there.
  const { value: period } = periods.find(({ value }) => value === wanted) ?? periods[0]!;
  return (
    <>
      <SectionCard title="Période des documents">
        <div className={css.period}>
          {choice}
          <Select name="Période" options={periods} value={period} onChange={setChosen} />
        </div>
        <p className="body-text">
          Chaque document indique l'établissement, l'année scolaire, la période et la date de génération. Les résultats
          nominatifs d'une classe se produisent depuis la classe (onglet Classes).
        </p>
      </SectionCard>
      {ofPeriod.map(([document, title, icon]) => (
        <DocumentCard key={document} icon={icon} title={title}>
          <ExportFormatButtons
            document={document}
            formats={['PDF', 'XLSX']}
            running={running}
            onExport={(format) =>
              run({ document, year, format, fetch: (asked) => asked.requestExport(document, format, period, { year }) })
            }
          />
        </DocumentCard>
      ))}
      {children}
    </>
  );
}

interface DocumentCardProps {
  icon: Icon;
  title: string;
  text?: string;
  button?: string;
  onOpen?: () => void;
  testId?: string;
  children?: ReactNode;
}

/**
 * Text, button and children are independent of one another. onOpen has an effect only with a
 * button, and testId is passed on only when it is given.
 */
const DocumentCard = ({ icon, title, text, button, onOpen, testId, children }: DocumentCardProps) => (
  <SurfaceCard>
    <div className={css.head}>
      <AppIcon icon={icon} size={22} colour="var(--accent)" />
      <h2 className="title">{title}</h2>
    </div>
    {text && <p className="body-text">{frenchSpaces(text)}</p>}
    {button && (
      <div className={css.buttons}>
        <TextButton look="filled" label={button} onTap={onOpen} {...(testId && { testId })} />
      </div>
    )}
    {children}
  </SurfaceCard>
);
