/*
 * Shows a finished proposal on a card: its summary lines, the pages to copy, and for each format
 * one button that opens the file and one that shares it. These buttons get their handlers from
 * `withFile`, which fetches the file first and then passes it to the opening or sharing function.
 * They share one `downloading` flag, so a fetch started by one of them takes the handlers from
 * all. What else can be done with the subject comes from the caller as `actions`.
 */
import { ExternalLink, Share2 } from 'lucide';
import { useState, type ReactNode } from 'react';
import { useApp } from '../../../app';
import type { PickedFile } from '../../../platform/platform';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { useRoute } from '../../../ui/navigator';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { openDocument, shareDocument } from '../../documents';
import css from './Composer.module.css';
import type { Proposal } from './proposal';
import { isPdf, subjectFiles } from './subjectFiles';

interface ProposalResultProps {
  level: string;
  proposal: Proposal;
  /** What can be done with it beside its files. */
  actions: ReactNode;
}

/** A subject whose files are ready. */
export function ProposalResult({ level, proposal, actions }: ProposalResultProps) {
  const app = useApp();
  const route = useRoute();
  // One flag for all formats: it also decides whether the progress bar is shown.
  const [downloading, setDownloading] = useState(false);
  // `pages` may be missing, and then the advice on what to copy is left out.
  const { formats, lines, pages, warnings } = proposal;
  // Gives back a tap handler, or undefined during a download. `use` is what the button does with
  // the file once it is there.
  const withFile = (format: string, use: (file: PickedFile) => Promise<void>) =>
    downloading
      ? undefined
      : async () => {
          setDownloading(true);
          // `finally` clears the flag after a failure too; otherwise the buttons would stay
          // without handlers. The error itself goes on to the caller, and `use` is then not
          // reached.
          const file = await app
            .service(subjectFiles)
            .file(level, proposal, format)
            .finally(() => setDownloading(false));
          // The download takes time and the teacher may have moved on: if another route is on top
          // by then, the file is neither opened nor shared.
          if (app.navigator.top === route.id) await use(file);
        };
  return (
    <SectionCard title={`Sujet prêt · ${level}`} testId="sujet_pret">
      {lines.map((line) => (
        <p key={line} className="emphasis">
          {frenchSpaces(line)}
        </p>
      ))}
      {pages && <p className="body-text">{frenchSpaces(pagesToCopy(pages))}</p>}
      {formats.map((format) => {
        // There are only two names: a format that `isPdf` does not accept is called Word.
        const name = isPdf(format) ? 'le PDF' : 'le Word';
        return (
          <div key={format} className={css.actions}>
            <TextButton
              look="filled"
              icon={ExternalLink}
              label={`Ouvrir ${name}`}
              onTap={withFile(format, (file) => openDocument(app, file))}
            />
            <TextButton
              look="outlined"
              icon={Share2}
              label={`Partager ${name}`}
              onTap={withFile(format, (file) => shareDocument(app, file, `Proposition de sujet - ${level}`))}
            />
          </div>
        );
      })}
      {downloading && <ProgressBar label="Téléchargement" />}
      {formats.some((format) => !isPdf(format)) && <p className="body-text">{frenchSpaces(wordCanBeChanged)}</p>}
      {actions}
      {!formats.some(isPdf) && (
        <p className="body-text">
          Le PDF n'est pas disponible pour le moment : utilisez le Word (vous pourrez l'enregistrer en PDF depuis Word).
        </p>
      )}
      {warnings.length > 0 && (
        <ExpandableSection title={`À savoir (${warnings.length})`}>
          {warnings.map((warning) => (
            <p key={warning} className="body-text">
              • {warning}
            </p>
          ))}
        </ExpandableSection>
      )}
    </SectionCard>
  );
}

/** « pages 1 à 7 », « page 8 ». */
const pagesFrom = (first: number, count: number) =>
  count > 1 ? `pages ${first} à ${first + count - 1}` : `page ${first}`;
/**
 * The answers follow the pupils' pages in the same PDF, so they start at `pupils + 1`. With 7 and
 * 2 pages this gives « pages 1 à 7 » and « pages 8 à 9 »; a count of 1 gives a single page number.
 */
const pagesToCopy = ({ pupils, answers }: NonNullable<Proposal['pages']>) =>
  `À copier pour les élèves : ${pagesFrom(1, pupils)} du PDF. Le corrigé est pour vous : ${pagesFrom(pupils + 1, answers)}.`;

/**
 * Declared below the component that uses it, which works because it is read at drawing time, when
 * the module has been evaluated.
 */
const wordCanBeChanged =
  'Le Word peut être modifié. Les deux fichiers restent 30 jours dans « Mes documents » : partagez le Word pour le garder plus longtemps.';
