/*
 * One report is laid out under a month bar and a row of tabs. It comes from a book held as an
 * application service; the results of the current month are computed from it at each render and
 * handed, with the report and the book, to the selected tab. Changes made in a tab go to the book
 * and come back through the notifier, which draws the screen again.
 */
import { ChartColumn, Package, PencilLine, Settings } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { useNotifier } from '../../../ui/navigator';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { ModuleTabBar } from '../../../ui/pages/ModuleTabBar';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ScreenHelpButton } from '../../help';
import { computeCanteenMonth } from '../report/canteenMonth';
import { parametersOf } from '../report/months';
import { canteenBook } from './canteenBook';
import css from './CanteenReportScreen.module.css';
import { CanteenEntryTab } from './CanteenEntryTab';
import { CanteenMonthBar } from './CanteenMonthBar';
import { CanteenResultsTab } from './CanteenResultsTab';
import { CanteenSettingsTab } from './CanteenSettingsTab';
import { CanteenStocksTab } from './CanteenStocksTab';
import { PresentMonth } from './PresentMonth';

/**
 * The order matters: the selected index points into this list, and onEnter returns to index 0,
 * which must stay the entry tab. The isEntered flag marks the tabs that an example locks.
 */
const tabs = [
  { label: 'Saisie', icon: PencilLine, Tab: CanteenEntryTab, isEntered: true },
  { label: 'Stocks', icon: Package, Tab: CanteenStocksTab, isEntered: true },
  { label: 'Résultats', icon: ChartColumn, Tab: CanteenResultsTab, isEntered: false },
  { label: 'Réglages', icon: Settings, Tab: CanteenSettingsTab, isEntered: false },
];
const exampleText = 'Ceci est un exemple : ses chiffres sont inventés et ne se modifient pas.';

/** « Cantine »: the month's diners and deliveries, what they give, and the official report. */
export default function CanteenReportScreen() {
  const app = useApp();
  const book = app.service(canteenBook);
  // The state initialiser serves to run this when the screen is mounted, ahead of the reading of
  // the report below. In an effect it would run only after a first drawing with the former month.
  useState(() => book.reopen());
  const [selected, select] = useState(0);
  const report = useNotifier(book.report);
  // The current key must always name a month in the report; every tab relies on it.
  const month = report.months[report.current]!;
  const result = computeCanteenMonth(parametersOf(report, report.current), month, report.current);
  const { Tab, isEntered } = tabs[selected]!;
  // Disabling the fieldset locks all form controls inside it at once. The key on the tab mounts it
  // anew for another month, so half-typed text does not carry over.
  return (
    <Page
      contentKey={String(selected)}
      header={
        <>
          <ScreenHeader title="Cantine" actions={<ScreenHelpButton title="Cantine" steps={help} />} />
          <CanteenMonthBar book={book} />
        </>
      }
      footer={<ModuleTabBar items={tabs} selectedIndex={selected} onSelect={select} />}
    >
      <div className={css.sections} data-testid={`cantine_section_${selected}`}>
        <PresentMonth book={book} report={report} />
        {month.exemple && <NoticeCard tone="neutre" message={exampleText} />}
        <fieldset className={css.tab} disabled={month.exemple && isEntered}>
          <Tab key={report.current} {...{ book, report, month, result }} onEnter={() => select(0)} />
        </fieldset>
      </div>
    </Page>
  );
}

const help = [
  'Choisissez le mois du rapport, puis renseignez la position du stock au premier jour de cantine du mois.',
  'Notez le nombre de rationnaires à côté de chaque jour de cantine : les jours de classe sont déjà dans la liste. Les quantités consommées sont calculées.',
  'Quand le poisson ne suffit plus pour une journée, ce jour passe au haricot automatiquement.',
  "Imprimez le rapport en PDF ou partagez-le par WhatsApp. « Ouvrir l'exemple de novembre 2026 » montre un rapport rempli.",
];
