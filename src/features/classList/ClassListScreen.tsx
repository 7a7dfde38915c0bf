import { useEffect, useMemo, useRef, useState } from 'react';
import { useApp } from '../../app';
import { frenchNumber } from '../../core/numbers';
import { myDocuments } from '../../documents/myDocuments';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SectionCard } from '../../ui/cards/SectionCard';
import { CheckRow } from '../../ui/choices/CheckRow';
import { useNotifier, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PdfWordButtons } from '../../ui/pages/PdfWordButtons';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { TextButton } from '../../ui/TextButton';
import { askDocumentSignatures, showFileCreatedSheet } from '../documents';
import { teacherProfile } from '../profile';
import { buildClassListDocument, headcountText } from './classListDocument';
import { chooseClassListLayout, pageCount } from './classListLayout';
import css from './ClassListScreen.module.css';
import { emptyProfileFields, listFileName, listHeader, missingValues, type ListedClass } from './listedClass';
import { allPrintColumns, defaultPrintColumns, inPrintOrder, printColumns, type PrintColumn } from './printColumns';

const choiceKey = 'liste_classe_colonnes';

export default function ClassListScreen(listed: ListedClass) {
  const app = useApp();
  const route = useRoute();
  const { preferences, clock } = app.platform;
  const teacher = useNotifier(app.service(teacherProfile).current);
  const [columns, setColumns] = useState(() => inPrintOrder(preferences.getList(choiceKey) ?? defaultPrintColumns));
  const [busy, setBusy] = useState(false);
  const closed = useRef(false);
  useEffect(() => {
    closed.current = false;
    return () => void (closed.current = true);
  }, []);

  const choose = (chosen: Iterable<PrintColumn>) => {
    const inOrder = inPrintOrder(chosen);
    setColumns(inOrder);
    void preferences.setList(choiceKey, inOrder);
  };
  const tick = (column: PrintColumn, on: boolean) =>
    choose(on ? [...columns, column] : columns.filter((other) => other !== column));

  const list = useMemo(
    () => buildClassListDocument(columns, listed.pupils, listHeader(listed, teacher), clock.today()),
    [columns, listed, teacher, clock],
  );
  const isEmpty = list.rows.length === 0;

  const make = (format: 'pdf' | 'docx') => async () => {
    const builder = format === 'pdf' ? 'classListPdf' : 'classListDocx';
    app.documents.prepare(builder); // while the teacher says who signs
    const signatories = await askDocumentSignatures(app, 'liste_classe');
    if (!signatories || closed.current) return;
    setBusy(true);
    try {
      const document = { ...list, header: listHeader(listed, teacher, signatories) };
      const bytes = await app.documents.build(builder, document);
      const file = { name: listFileName(document.header, format), bytes };
      const { className, schoolYear } = document.header;
      const titre = `Liste de classe — ${className}`;
      const direction = { categorie: 'liste_classe', titre, reference: className, annee_scolaire: schoolYear };
      if (closed.current) await app.service(myDocuments).copyToDownloads(file.name, bytes);
      else await showFileCreatedSheet(app, file, { direction });
    } catch {
      route.showTimedMessage('Impossible de générer le fichier. Réessayez.');
    } finally {
      setBusy(false);
    }
  };

  return (
    <Page
      header={<ScreenHeader title="Liste des élèves" />}
      footer={
        <div className={css.foot}>
          <PdfWordButtons
            pdfLabel="PDF"
            busy={busy}
            onPdf={isEmpty ? undefined : make('pdf')}
            onWord={isEmpty ? undefined : make('docx')}
          />
        </div>
      }
    >
      <p className="body-text">
        {[listed.className, list.header.schoolYear, headcountText(list).replaceAll(' :', '\u00A0:')]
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
      <Notices list={list} profileGaps={emptyProfileFields(teacher)} />
    </Page>
  );
}

interface NoticesProps {
  list: ReturnType<typeof buildClassListDocument>;
  profileGaps: readonly string[];
}
/** How the list will be printed, and what is missing in it. */
function Notices({ list, profileGaps }: NoticesProps) {
  const count = list.rows.length;
  const layout = useMemo(() => chooseClassListLayout(list), [list]);
  const pages = pageCount(layout);
  const notices = [
    count === 0 && "Aucun élève dans cette classe : ajoutez ou importez des élèves d'abord.",
    pages > 2 &&
      `Avec ${count} élèves et ces colonnes, la liste fera ${pages} pages. Décochez des colonnes pour revenir à 2 pages.`,
    profileGaps.length > 0 && `Vides dans votre profil : ${profileGaps.join(', ')}. Ils seront imprimés en pointillés.`,
    missingValues(list).join('\n'),
  ];
  return (
    <>
      {count > 0 && (
        <p className={css.preview} data-testid="apercu_liste">
          {layout.landscape ? 'Paysage' : 'Portrait'} · {pages} page{pages < 2 ? '' : 's'} · police{' '}
          {frenchNumber(layout.preset.size)} pt
        </p>
      )}
      {notices.map((notice) => notice && <NoticeCard key={notice} tone="neutre" message={notice} />)}
    </>
  );
}
