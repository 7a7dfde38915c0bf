/*
 * Shows what was understood of an import file and asks whether to go on. The preview comes in
 * ready-made, and the dialog keeps no state of its own: confirming or picking another list ends it
 * with an answer for the caller. Once a list is settled, `ListAsRead` details it through titled
 * parts; otherwise just the totals of errors and duplicates appear, unless a list must be chosen
 * first.
 */
import { counted } from '../../../core/numbers';
import { normaliseSearchText } from '../../../core/searchText';
import type { ImportPreview, ReadLine, ReadList } from '../../../data/client/pupilImport';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { Select } from '../../../ui/fields/Select';
import { useRoute } from '../../../ui/navigator';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './ImportPreviewDialog.module.css';

/** « Importer », or the name of another list of the file. */
export type ImportAnswer = true | string;

/** How a file was understood, before anything of it is kept. */
export function ImportPreviewDialog(given: ImportPreview & { className: string }) {
  // `list` is the one the preview was made from, and may be absent even when `lists` is not empty.
  const { ready, faults, duplicates, lists, list, className } = given;
  const { close } = useRoute();
  // Two lists and none settled block the import until one is picked. A single list without `list`
  // doesn't: the dialog then falls back to the totals, and `ready` decides whether importing is
  // possible.
  const mustChoose = !list && lists.length > 1;
  return (
    <Dialog
      title="Aperçu de l'import"
      text={
        mustChoose
          ? 'Ce fichier contient plusieurs listes.'
          : `${counted(ready, 'élève prêt à être importé', 'élèves prêts à être importés')} dans « ${className} »`
      }
      actions={
        <DialogButtons
          label="Importer"
          answer
          unavailable={
            mustChoose
              ? 'Choisissez la liste de la classe.'
              : ready === 0 && 'Aucun élève de ce fichier ne peut être importé.'
          }
        />
      }
    >
      <div className={css.preview}>
        {lists.length > 1 && (
          <Select
            label="Liste de la classe"
            hint="Choisissez la liste"
            required
            options={lists.map(({ name, pupils }) => ({ value: name, label: `${name} (${counted(pupils, 'élève')})` }))}
            value={list?.name}
            onChange={(name) => name !== list?.name && close(name)}
          />
        )}
        {list && <ListAsRead list={list} isAlone={lists.length < 2} ready={ready} />}
        {!list && !mustChoose && (
          <p>
            {counted(faults, 'erreur détectée')}
            <br />
            {counted(duplicates, 'doublon potentiel', 'doublons potentiels')} (déjà dans la classe)
          </p>
        )}
      </div>
    </Dialog>
  );
}

function ListAsRead({ list, isAlone, ready }: { list: ReadList; isAlone: boolean; ready: number }) {
  const { name, girls, boys, ends, columns, otherColumns, lines } = list;
  // The remainder of the pupils ready: 28 with 15 girls and 12 boys leaves 1 « sans genre ». Zero
  // or less is not mentioned.
  const unknown = ready - girls - boys;
  // Parts that don't apply are falsy and get filtered out below; the inner array becomes one line
  // joined with commas. `ends` may hold two names, one or none: none gives `undefined`, which is
  // dropped too.
  const told = [
    isAlone && `Feuille « ${name} »`,
    ready > 0 && [counted(girls, 'fille'), counted(boys, 'garçon'), unknown > 0 && `${unknown} sans genre`],
    ends.length > 1 ? `De ${ends[0]} à ${ends[1]}` : ends[0],
  ];
  // The summary is one paragraph with newlines in it, so its style must keep them as breaks.
  // `isTaken` sends each remark to exactly one of the first two parts, and the `Set` names a
  // column once when several read the same.
  return (
    <>
      <p className={css.summary}>
        {told
          .filter(Boolean)
          .map((line) => frenchSpaces([line].flat().filter(Boolean).join(', ')))
          .join('\n')}
      </p>
      <Part title="Non repris" lines={lines.filter(({ isTaken }) => !isTaken).map(lineText)} />
      <Part title="À vérifier après l'import" lines={lines.filter(({ isTaken }) => isTaken).map(lineText)} />
      <Part title="Colonnes reprises" lines={[[...new Set(columns.map(columnText))].join(', ')]} />
      <Part title="Colonnes non reprises" lines={otherColumns.length > 0 ? [otherColumns.join(', ')] : []} />
    </>
  );
}

/**
 * Without lines the heading goes too. Each line is its own React key, so the lines of one part
 * must differ.
 */
const Part = ({ title, lines }: { title: string; lines: readonly string[] }) =>
  lines.length > 0 && (
    <section>
      <h3 className={css.title}>{title}</h3>
      {lines.map((line) => (
        <p key={line}>{frenchSpaces(line)}</p>
      ))}
    </section>
  );

const lineText = ({ number, name, remark }: ReadLine): string => `Ligne ${number}${name && `, ${name}`} : ${remark}`;

/** `Nom`, but `Genre (« Sexe M/F »)` */
const columnText = ({ title, field }: ReadList['columns'][number]): string =>
  normaliseSearchText(title) === normaliseSearchText(field) ? field : `${field} (« ${title} »)`;
