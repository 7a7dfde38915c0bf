/*
 * Shows a director the documents that teachers have sent, with chips to narrow them to one
 * category, and opens the one that is tapped. The list is loaded once through useLoaded, and the
 * chips and rows are derived from that answer at each render, so the chosen category is the only
 * filter kept. A tap downloads the bytes, stores them on the phone and then hands the stored copy
 * to a viewer, or to sharing where no viewer takes it. While one document is on its way, the rows
 * lose their tap handler, so a second download cannot start beside it.
 */
import type { Received } from '../../../../api/answerForm';
import type { ReceivedDocument } from '../../../../core/directorAnswers';
import { ExternalLink, FileSpreadsheet, FileText, FileType, Inbox } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../../api/directorApi';
import { useApp } from '../../../../app';
import { valueAt } from '../../../../core/valueAt';
import { withEnding } from '../../../../documents/fileNames';
import { SurfaceCard } from '../../../../ui/cards/SurfaceCard';
import { TapArea } from '../../../../ui/cards/TapArea';
import { ChoiceChips } from '../../../../ui/choices/ChoiceChips';
import { AppIcon } from '../../../../ui/icons/AppIcon';
import { useRoute } from '../../../../ui/navigator';
import { Page } from '../../../../ui/pages/Page';
import { ScreenHeader } from '../../../../ui/pages/ScreenHeader';
import { ProgressRing } from '../../../../ui/ProgressRing';
import { useLoaded } from '../../../../ui/states/useLoaded';
import { keepLateDocument, saveDocument, shareDocument } from '../../../documents';
import { directorStatus, AwaitedAnswer, DirectorNotice, dateTimeLabel } from '../../../direction';
import css from '../documents.module.css';
import { presentCategories } from './receivedDocuments';

/**
 * Serves both as the value of the chip « Tous » and as the fallback when the chosen category is
 * absent from the chips, so one comparison in the filter covers both cases.
 */
const all = '';

/** The documents that teachers sent to the direction. */
export default function DirectorInboxScreen() {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { id: screen, navigator, showFailure } = useRoute();
  const {
    value: answer,
    failure,
    retry,
  } = useLoaded(() => api.fetchReceivedDocuments(), { reasonOf: directorErrorText });
  // The last chip tapped, which may no longer be on offer after a reload. Rendering goes by the
  // checked `category` below, not by this raw choice.
  const [wanted, setWanted] = useState(all);
  // Identifier of the document being opened, as text because rows compare it with
  // `String(document.id)`. Undefined means that none is, and only then do rows receive a handler.
  const [opening, setOpening] = useState<string>();
  const open = async ({ id, nom_fichier, format, titre = '' }: Received<ReceivedDocument>) => {
    setOpening(String(id));
    try {
      const bytes = await api.downloadReceivedDocument(String(id));
      const file = { name: withEnding(nom_fichier ?? '', format ?? 'PDF'), bytes };
      // The download may end after the director has moved to another screen; the file is then only
      // kept, and nothing opens over what is being read. The `await` matters: without it a failure
      // to keep the file would slip past the catch below, and the ring would stop before the work
      // had ended.
      if (navigator.top !== screen) return await keepLateDocument(app, file, { subFolder: 'directeur' });
      const saved = await saveDocument(app, file, 'directeur');
      // What is opened or shared is what saveDocument returned, not `file`, so the name is the one
      // given by the save. Sharing is the second way, taken when openFile answers false.
      if (!(await app.platform.outside.openFile(saved.name, saved.bytes))) await shareDocument(app, saved, titre);
    } catch (failure) {
      showFailure(directorErrorText(failure));
    } finally {
      // Runs on each way out, the early return included; otherwise one failed download would leave
      // the rows untappable.
      setOpening(undefined);
    }
  };
  const categories = answer ? presentCategories(answer) : [];
  // A category whose last document has gone is no longer chosen.
  const category = categories.some(({ value }) => value === wanted) ? wanted : all;
  // With documents of categories A, A and B and `wanted` at B, one row is left. If a refresh
  // brings only A, there are fewer than two categories, so no chips are shown, `category` falls
  // back to `all` and both A rows appear rather than an empty list.
  const documents = (answer?.documents ?? []).filter(({ categorie }) => category === all || categorie === category);
  return (
    <Page header={<ScreenHeader title="Documents reçus" />} onRefresh={retry}>
      {!answer && <AwaitedAnswer failure={failure} onRetry={retry} />}
      {categories.length > 0 && (
        <ChoiceChips
          label="Catégorie"
          compact
          options={[{ value: all, label: 'Tous' }, ...categories]}
          value={category}
          onChange={setWanted}
        />
      )}
      {answer && documents.length === 0 && (
        <DirectorNotice
          icon={Inbox}
          text="Aucun document reçu. Les enseignants envoient leurs documents (liste de classe, résultats, journal, répartition…) avec « Envoyer au directeur »."
        />
      )}
      {documents.map((document) => (
        <DocumentRow
          key={document.id}
          document={document}
          opening={opening === String(document.id)}
          onOpen={opening === undefined ? () => open(document) : undefined}
        />
      ))}
    </Page>
  );
}

interface DocumentRowProps {
  document: Received<ReceivedDocument>;
  opening: boolean;
  /** Nothing while a document is being opened. */
  onOpen: (() => Promise<void>) | undefined;
}

/**
 * The handler is spread in only when there is one, so TapArea gets no `onTap` property at all
 * while a document is being opened.
 */
const DocumentRow = ({ document, opening, onOpen }: DocumentRowProps) => (
  <SurfaceCard>
    <TapArea {...(onOpen && { onTap: onOpen })} testId={`document_recu_${document.id}`}>
      <span className={css.received}>
        <AppIcon icon={valueAt(icons, document.format ?? '') ?? FileType} size={26} colour="var(--accent)" />
        <span className="text-column">
          <span className="title">{document.titre}</span>
          <span className="body-text">{detailOf(document)}</span>
        </span>
        {opening ? (
          <ProgressRing size={20} stroke={3} />
        ) : (
          <AppIcon icon={ExternalLink} size={20} colour="var(--text-muted)" />
        )}
      </span>
    </TapArea>
  </SurfaceCard>
);

/**
 * Formats outside these two, and a missing one, get the FileType icon in the row. It may stand
 * below DocumentRow because it is read only when a row renders, after the module has been
 * evaluated.
 */
const icons = { PDF: FileText, XLSX: FileSpreadsheet } satisfies Readonly<Record<string, typeof FileText>>;

/**
 * Category and teacher drop out when they are missing or empty, so no stray separator is left:
 * without a teacher the line reads "category · reçu le …".
 */
const detailOf = ({ libelle_categorie, enseignant, envoye_le }: Received<ReceivedDocument>): string =>
  [libelle_categorie, enseignant, `reçu le ${dateTimeLabel(envoye_le)}`].filter(Boolean).join(' · ');
