/*
 * Draws one pupil's line in the distribution list, in a form for kits and one for manuals. The
 * rows hold no ticks of their own: they show the entry they are given and answer a touch by
 * passing a whole new entry to `onChange`, under the pupil's key. The parent's name and number are
 * edited in a dialog that keeps a draft and hands it back only when confirmed; the kit row then
 * passes it to `onParent`. Both rows are memoised, so they rely on callers passing stable
 * functions and unchanged entry objects.
 */
import { ChevronDown, Pencil } from 'lucide';
import { memo, useState } from 'react';
import { useApp } from '../../app';
import { replacedNumberProblem } from '../../core/phoneNumbers';
import { valueAt } from '../../core/valueAt';
import type { PupilRecord } from '../../data/records';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { TapArea } from '../../ui/cards/TapArea';
import { CheckRow } from '../../ui/choices/CheckRow';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { Dialog } from '../../ui/Dialog';
import { DialogButtons } from '../../ui/DialogButtons';
import { PhoneField } from '../../ui/fields/PhoneField';
import { TextField } from '../../ui/fields/TextField';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useRoute } from '../../ui/navigator';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { pupilDisplayName } from '../pupils';
import { parentOf, pupilKey, sexLetter, withReceived, type Parent } from './classDistribution';
import {
  conditionLabels,
  renewalLabels,
  type Manual,
  type ManualEntry,
  type PupilDistributionEntry,
} from './distributionEntry';
import css from './KitsDistributionScreen.module.css';

interface RowProps {
  pupil: PupilRecord;
  number: number;
  /** What tells the pupil from another one of the same name. */
  apart: string | undefined;
  entry: PupilDistributionEntry;
  /**
   * Replaces the pupil's entry as a whole, so the caller of it must carry over the fields it does
   * not change.
   */
  onChange: (key: string, entry: PupilDistributionEntry) => void;
}

/**
 * Pupil 3, a boy without a namesake, gives `3. KONE ALI  (M)`. An unknown sex gives an empty
 * letter, and the brackets go with it.
 */
const titleOf = ({ pupil, number, apart }: RowProps) => {
  const letter = sexLetter(pupil);
  return `${number}. ${pupilDisplayName(pupil)}${letter && `  (${letter})`}${apart ? ` · ${apart}` : ''}`;
};

export const KitRow = memo((row: RowProps & { onParent: (pupil: PupilRecord, parent: Parent) => void }) => {
  const { pupil, entry, onChange, onParent } = row;
  const { navigator } = useApp();
  const key = pupilKey(pupil);
  const title = titleOf(row);
  // The entry's own parent comes first, then the record's, field by field; the dialog starts from
  // the same mixture.
  const known = parentOf(entry, pupil);
  // Blank parts are dropped before joining, so a number alone shows as `01` and not ` · 01`. With
  // neither, the row invites to add the name.
  const parent = [known.nom_parent, known.contact].filter((text) => text.trim()).join(' · ');
  const editParent = async () => {
    const answer = await navigator.show<Parent>(<ParentContactDialog title={title} {...known} />);
    // Dismissing the dialog gives no answer. Two emptied fields still come back as an object,
    // which is truthy, so taking a parent out gets through.
    if (answer) onParent(pupil, answer);
  };
  return (
    <div className={css.pupil} data-testid={`eleve_${key}`}>
      <SurfaceCard compact padding="4px 12px 4px 0">
        <div className={css.row}>
          <label className={css.tick}>
            <input
              type="checkbox"
              className={css.box}
              aria-label={title}
              checked={entry.recu}
              onChange={(event) => onChange(key, withReceived(entry, undefined, event.target.checked))}
            />
          </label>
          <div className={css.parent}>
            <TapArea onTap={() => editParent()}>
              <span className={css.row}>
                <span className={css.texts}>
                  <span className="emphasis">{title}</span>
                  <span className={parent ? 'body-text' : css.missing}>{parent || 'Ajouter le nom du parent'}</span>
                </span>
                <AppIcon icon={Pencil} size={18} colour="var(--text-muted)" />
              </span>
            </TapArea>
          </div>
        </div>
      </SurfaceCard>
    </div>
  );
});

/** Its height does not follow its box: the next pupil stays where the finger goes. */
export const ManualRow = memo((row: RowProps & { manual: Manual }) => {
  const { pupil, entry, manual, onChange } = row;
  const key = pupilKey(pupil);
  const book = entry.manuels[manual];
  // Belongs to the row alone and is not saved: a row that is mounted anew starts folded.
  const [open, setOpen] = useState(false);
  // Merges into this manual only; the other manual, the kit's tick and the parent are copied
  // along. Unticking passes just `recu`, so the condition and renewal stay and show again when the
  // book is ticked once more. Choosing the value already held passes an empty text, which clears
  // it.
  const change = (next: Partial<typeof book>) =>
    onChange(key, { ...entry, manuels: { ...entry.manuels, [manual]: { ...book, ...next } } });
  // Not received wins over what is unfolded or noted. A received book shows a heading while
  // unfolded, since the chips below tell the rest, and its summary once folded, or a prompt if
  // nothing is noted.
  const state = !book.recu ? 'Non reçu' : open ? 'État du manuel' : stateOf(book) || "Indiquer l'état";
  return (
    <div className={css.pupil}>
      <SurfaceCard compact padding="2px 12px">
        <CheckRow
          label={titleOf(row)}
          checked={book.recu}
          onChange={(recu) => change({ recu })}
          testId={`recu_${key}`}
        />
        <TapArea label={`${state} : ${pupilDisplayName(pupil)}`} disabled={!book.recu} onTap={() => setOpen(!open)}>
          <span className={css.stateLine} data-open={open}>
            <span className={css.stateText}>{frenchSpaces(state)}</span>
            {book.recu && <AppIcon icon={ChevronDown} size={18} />}
          </span>
        </TapArea>
        {open && (
          <div className={css.state}>
            <ChoiceChips
              compact
              disabled={!book.recu}
              label="État du manuel"
              options={conditions}
              value={book.etat}
              onChange={(etat) => change({ etat: etat === book.etat ? '' : etat })}
            />
            <span className="body-text">À renouveler&nbsp;:</span>
            <ChoiceChips
              compact
              disabled={!book.recu}
              label="À renouveler"
              options={renewals}
              value={book.renouveler}
              onChange={(renouveler) => change({ renouveler: renouveler === book.renouveler ? '' : renouveler })}
            />
          </div>
        )}
      </SurfaceCard>
    </div>
  );
});

/** `Moins bon · à renouveler` */
const stateOf = ({ etat, renouveler }: ManualEntry): string =>
  [conditions.find(({ value }) => value === etat)?.label, valueAt(renewalWords, renouveler)]
    .filter(Boolean)
    .join(' · ');
/**
 * Worded to stand alone in the summary, where the chips' « Oui » and « Non » would say nothing
 * without their question.
 */
const renewalWords = { OUI: 'à renouveler', NON: 'à garder' };

/**
 * Must stand above the two constants below, which call it while the module loads. The rows read
 * those only when they render, so they may come earlier.
 */
const optionsOf = (labels: Readonly<Record<string, string>>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));
const conditions = optionsOf(conditionLabels);
const renewals = optionsOf(renewalLabels);

function ParentContactDialog({ title, ...before }: Parent & { title: string }) {
  const { close } = useRoute();
  const [parent, setParent] = useState(before.nom_parent);
  const [contact, setContact] = useState(before.contact);
  // Worked out at each render against the number the dialog opened with, not against the last one
  // typed.
  const problem = replacedNumberProblem(before.contact, contact);
  // Holds the error back until a first attempt to confirm. From then on it follows the typing and
  // goes as soon as `problem` does.
  const [isRefused, setIsRefused] = useState(false);
  // Trimmed because `withParent` compares with the record by strict equality: `KOUASSI ` with a
  // trailing space would be stored as another parent than `KOUASSI`.
  const answer = () => (problem ? setIsRefused(true) : close({ nom_parent: parent.trim(), contact: contact.trim() }));
  return (
    <Dialog title={title} actions={<DialogButtons label="Valider" onTap={answer} />}>
      <div className={css.fields}>
        <TextField
          leadsOn
          label="Nom du parent"
          capitals="characters"
          value={parent}
          onChange={setParent}
          testId="saisie_nom_parent"
        />
        <PhoneField
          label="Contact du parent"
          value={contact}
          onChange={setContact}
          error={isRefused ? problem : undefined}
          onSubmit={answer}
          testId="saisie_contact_parent"
        />
      </div>
    </Dialog>
  );
}
