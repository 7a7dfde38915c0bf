/*
 * Lets a teacher choose the columns of a printed class list, tells how it will come out and makes
 * it as PDF or Word. One list document, rebuilt when columns, pupils or teacher change, feeds the
 * headcount, the notices and the file, so the preview and the print share the same rows. The
 * chosen columns live in state and in the device's preferences. Making a file goes through
 * makeSignedDocument, which supplies the signatories and reports when it is busy.
 */
import { useMemo, useState } from 'react';
import { useApp } from '../../app';
import { counted, frenchNumber } from '../../core/numbers';
import { routes } from '../../routes';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SectionCard } from '../../ui/cards/SectionCard';
import { CheckRow } from '../../ui/choices/CheckRow';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PdfWordButtons } from '../../ui/pages/PdfWordButtons';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useTeacherOfClass } from '../direction';
import { makeSignedDocument } from '../documents';
import { epsGroupNames } from '../epsGroups';
import { NoPupils, useClassEntry } from '../schools';
import { buildClassListDocument, headcountText } from './classListDocument';
import { chooseClassListLayout } from './classListLayout';
import css from './ClassListScreen.module.css';
import {
  emptyProfileFields,
  listFileName,
  listHeader,
  missingValues,
  withGroups,
  type ListedClass,
} from './listedClass';
import { allPrintColumns, defaultPrintColumns, inPrintOrder, printColumns, type PrintColumn } from './printColumns';

/**
 * The key has no class in it: the same choice of columns serves all the classes.
 */
const choiceKey = 'liste_classe_colonnes';

export default function ClassListScreen(listed: ListedClass) {
  const app = useApp();
  const route = useRoute();
  const { preferences, clock } = app.platform;
  const teacher = useTeacherOfClass(listed.classId);
  // Read from the preferences once, at the first render. With nothing stored the default columns
  // are used, and inPrintOrder puts either source in print order.
  const [columns, setColumns] = useState(() => inPrintOrder(preferences.getList(choiceKey) ?? defaultPrintColumns));
  const [busy, setBusy] = useState(false);

  // All changes of columns pass through here, the shortcuts included, so that the state and the
  // stored list receive the same ordered value.
  const choose = (chosen: Iterable<PrintColumn>) => {
    const inOrder = inPrintOrder(chosen);
    setColumns(inOrder);
    void preferences.setList(choiceKey, inOrder);
  };
  // A newly ticked column can simply be added at the end, since choose puts it in its place.
  const tick = (column: PrintColumn, on: boolean) =>
    choose(on ? [...columns, column] : columns.filter((other) => other !== column));

  // The class's current record comes first, so pupils added while the screen is open appear; those
  // handed over with the route serve when there is no entry.
  const eleves = useClassEntry(listed.classId).entry?.record.eleves ?? listed.pupils;
  const pupils = useMemo(
    () => withGroups(eleves, epsGroupNames(preferences, listed.classId)),
    [eleves, preferences, listed.classId],
  );
  // The header has no signatories yet, as they are only known once a file is asked for. Today's
  // date goes in because the age column depends on it.
  const list = useMemo(
    () => buildClassListDocument(columns, pupils, listHeader(listed, teacher), clock.today()),
    [columns, pupils, listed, teacher, clock],
  );
  const isEmpty = list.rows.length === 0;

  // Called during the render with a format, it returns the handler that runs on the tap.
  const make = (format: 'pdf' | 'docx') => async () => {
    const builder = format === 'pdf' ? 'classListPdf' : 'classListDocx';
    const { className, schoolYear } = list.header;
    const titre = `Liste de classe — ${className}`;
    await makeSignedDocument(app, route, {
      kind: 'liste_classe',
      builder,
      name: listFileName(list.header, format),
      // The rows and columns on screen are reused as they are; only the header is rebuilt, now
      // with the signatories received.
      make: (signatories) =>
        app.documents.build(builder, { ...list, header: listHeader(listed, teacher, signatories) }),
      onBusy: setBusy,
      direction: { categorie: 'liste_classe', titre, schoolClass: { classId: listed.classId, schoolYear } },
    });
  };

  // With no rows, PdfWordButtons gets the reason why nothing can be printed; otherwise it gets
  // false. In the line of details, blank parts are filtered out so that an empty school year
  // leaves no stray separator.
  return (
    <Page
      header={<ScreenHeader title="Liste des élèves" />}
      footer={
        <PageFoot>
          <PdfWordButtons
            pdfLabel="PDF"
            busy={busy}
            unavailable={isEmpty && "Cette classe n'a pas encore d'élèves."}
            onPdf={make('pdf')}
            onWord={make('docx')}
          />
        </PageFoot>
      }
    >
      <p className="body-text">
        {[listed.className, list.header.schoolYear, frenchSpaces(headcountText(list))]
          .filter((part) => part.trim())
          .join(' · ')}
      </p>
      <SectionCard title="Colonnes à imprimer" subtitle="Toujours inclus : N°, Nom et prénoms">
        <div className={css.columns}>
          {allPrintColumns.map((column) => (
            <CheckRow
              key={column}
              label={printColumns[column].title}
              checked={columns.includes(column)}
              onChange={(on) => tick(column, on)}
              testId={`colonne_${column}`}
            />
          ))}
        </div>
        <div className={css.shortcuts}>
          <TextButton label="Tout cocher" onTap={() => choose(allPrintColumns)} />
          <TextButton label="Par défaut" onTap={() => choose(defaultPrintColumns)} />
        </div>
      </SectionCard>
      <Notices list={list} classId={listed.classId} profileGaps={emptyProfileFields(teacher)} />
    </Page>
  );
}

interface NoticesProps {
  classId: string;
  /**
   * Taken from the builder's return type, so a change to the document's shape is checked here too.
   */
  list: ReturnType<typeof buildClassListDocument>;
  profileGaps: readonly string[];
}
/** How the list will be printed, and what is missing in it. */
function Notices({ list, classId, profileGaps }: NoticesProps) {
  const { navigator } = useRoute();
  const count = list.rows.length;
  // Choosing a layout measures the list's division into pages, so it is repeated only when the
  // list itself changes, not on each render such as when busy flips.
  const layout = useMemo(() => chooseClassListLayout(list), [list]);
  const pages = layout.pages.length;
  const missing = missingValues(list);
  // The preview line and the message about missing pupils exclude each other. The advice to untick
  // columns starts at three pages: 77 pupils with all columns take 3, while the default columns
  // bring them back to 2.
  return (
    <>
      {count > 0 && (
        <p className={css.preview} data-testid="apercu_liste">
          {layout.landscape ? 'Paysage' : 'Portrait'} · {counted(pages, 'page')} · police{' '}
          {frenchNumber(layout.preset.size)} pt
        </p>
      )}
      {count === 0 && (
        <NoPupils classId={classId} message="Aucun élève dans cette classe : ajoutez ou importez des élèves d'abord." />
      )}
      {pages > 2 && (
        <NoticeCard
          tone="neutre"
          message={`Avec ${count} élèves et ces colonnes, la liste fera ${pages} pages. Décochez des colonnes pour revenir à 2 pages.`}
        />
      )}
      {profileGaps.length > 0 && (
        <NoticeCard
          tone="neutre"
          message={`Vides dans votre profil : ${profileGaps.join(', ')}. Ils seront imprimés en pointillés.`}
          action={
            <TextButton label="Compléter mon profil" onTap={() => navigator.open(routes.profile, { at: 'school' })} />
          }
        />
      )}
      {missing.length > 0 && <NoticeCard tone="neutre" message={missing.join('\n')} />}
    </>
  );
}
