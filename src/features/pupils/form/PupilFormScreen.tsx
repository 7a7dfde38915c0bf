/*
 * Runs the form for adding or correcting a pupil, from its first text to the saved record. The
 * entry starts from the stored pupil, with unsaved typing from an earlier visit laid over it, and
 * is compared with that start on each render. The difference decides what is kept as a draft and
 * whether leaving asks first. Saving checks the errors, hands everything to `savePupil`, and drops
 * the draft and closes once that has succeeded.
 */
import { ArrowLeft, Check, X } from 'lucide';
import { useRef, useState } from 'react';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { valueAt } from '../../../core/valueAt';
import { BegunWork } from '../../../data/begunWork';
import type { PupilPlace } from '../../../data/client/pupilEdits';
import type { PupilRecord } from '../../../data/records';
import { askToLeave } from '../../../ui/askToLeave';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { IconButton } from '../../../ui/IconButton';
import { useLeaveGuard, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageFoot } from '../../../ui/pages/PageFoot';
import { useBegunPhoto } from '../../../ui/useBegunPhoto';
import { useBegunWork } from '../../../ui/useBegunWork';
import { activeClassOf, useClassEntry, useClassLabel } from '../../schools';
import { pupilFullName } from '../pupilRecord';
import { FormPhoto } from './FormPhoto';
import { entryErrors, entryOf, withTyped } from './pupilEntry';
import { PupilFields } from './PupilFields';
import css from './PupilForm.module.css';
import { savePupil, type PhotoChange } from './savePupil';

export interface PupilFormProps extends PupilPlace {
  /** Of the class: ages are told for it. */
  schoolYear: string;
  /** None for a new pupil. */
  pupil?: PupilRecord;
}

/** Adds a pupil to a class, or corrects one; answers true once it is kept. */
export default function PupilFormScreen({ pupil, schoolYear, ...place }: PupilFormProps) {
  const app = useApp();
  const { navigator, back, close } = useRoute();
  const today = app.platform.clock.today();
  const { entry: ofClass } = useClassEntry(place.classId);
  const className = useClassLabel(ofClass && activeClassOf(ofClass));
  // Fixed at the first render, as the measure of what was typed and of which stored values may
  // stay. Were it rebuilt from a `pupil` that changed meanwhile, untouched fields would count as
  // typed.
  const [opened] = useState(() => entryOf(pupil ?? {}, today));
  // One draft for each pupil of a class, and one for each class's new pupil, where the last part
  // is empty. The text and the photo share this name.
  const begunName = `eleve_commence_${place.classId}_${pupil?.student_id ?? ''}`;
  const [begun] = useState(() => new BegunWork(app.platform, begunName));
  const [entry, setEntry] = useState(() => withTyped(opened, begun.read()));
  // `withTyped` answers the very same object when it restores nothing, so comparing references is
  // enough. The state keeps the answer of the first render; later edits make new objects and would
  // otherwise all look resumed.
  const [isResumed] = useState(entry !== opened);
  const chosen = useBegunPhoto(app.platform.files, begunName);
  const [losesPhoto, setLosesPhoto] = useState(false);
  // A removal wins over a chosen file. `changePhoto` sets both states on each change, so an
  // earlier removal cannot hide a photo chosen after it.
  const photo: PhotoChange = losesPhoto ? 'none' : chosen.photo;
  const changePhoto = (change: PhotoChange) => {
    setLosesPhoto(change === 'none');
    chosen.choose(change === 'none' ? undefined : change);
  };
  const forget = () => {
    begun.forget();
    chosen.forget();
  };
  const [isTried, setIsTried] = useState(false);
  // Worked out on each render but shown only after a first attempt to save; from then on a message
  // goes as soon as its field is corrected.
  const errors = entryErrors(entry, opened, today);
  const fields = useRef<HTMLDivElement>(null);

  // Only fields that differ from the start: changing `nom` alone leaves one pair, and typing the
  // old text back leaves none. The draft then gets `false`, and leaving no longer asks unless the
  // photo changed.
  const typed = Object.entries(entry).filter(([field, text]) => valueAt(opened, field) !== text);
  useBegunWork(begun, typed.length > 0 && Object.fromEntries(typed));
  useLeaveGuard(photo !== undefined || typed.length > 0, () => askToLeave(navigator, { forget }));
  const save = async () => {
    setIsTried(true);
    // Keys keep the order in which `entryErrors` adds them, so this is the uppermost refused
    // field.
    const [refused] = Object.keys(errors);
    if (refused) {
      // It may lie far from what is seen, or its message just below.
      const field = fields.current!.querySelector<HTMLElement>(`[data-testid=eleve_${refused}]`)!;
      // Focus comes first because it may scroll by itself; the next line then settles the field in
      // the middle.
      field.focus();
      field.scrollIntoView({ block: 'center' }); // not returned: some browsers answer a promise
      return;
    }
    try {
      // A failure here leaves the draft, the entry and the open form as they are, to try again. A
      // photo that could not be kept does not count as one: `savePupil` tells it itself and still
      // answers.
      const kept = await savePupil(app, place, pupil, entry, photo);
      forget();
      close(true);
      // A search may hide the new pupil from the list.
      if (!pupil) navigator.showTimedMessage(`Élève ajouté : ${pupilFullName(kept)}.`);
    } catch (failure) {
      const failed = pupil ? 'Échec de la modification.' : "Échec de l'ajout de l'élève.";
      navigator.showTimedMessage(`${failed} ${networkErrorMessage(failure)}`);
    }
  };
  return (
    <Page
      scroller={fields}
      header={
        <header className={css.header}>
          <IconButton icon={ArrowLeft} size={26} label="Retour" onTap={back} />
          <FormPhoto pupil={pupil} photo={photo} address={chosen.address} onChange={changePhoto} />
          <div className={css.titles}>
            <h1 className="heading">{pupil ? "Modifier l'élève" : 'Ajouter un élève'}</h1>
            <p className="body-text">
              {pupil
                ? className || "Mettez à jour les informations de l'élève."
                : `Renseignez les informations de l'élève pour l'ajouter à la classe${className && ` ${className}`}.`}
            </p>
          </div>
        </header>
      }
      footer={
        <PageFoot>
          <div className={css.buttons}>
            <BigButton secondary icon={X} label="Annuler" onTap={back} />
            <BigButton icon={Check} label={pupil ? 'Enregistrer' : 'Ajouter'} onTap={save} />
          </div>
        </PageFoot>
      }
    >
      {(isResumed || chosen.isResumed) && (
        <NoticeCard tone="neutre" message="Vos saisies qui n'étaient pas enregistrées ont été reprises." />
      )}
      <PupilFields
        entry={entry}
        onChange={(field, value) => setEntry((before) => ({ ...before, [field]: value }))}
        errors={isTried ? errors : {}}
        schoolYear={schoolYear}
        today={today}
        takesFocus={!pupil && !isResumed}
      />
      <p className={css.motto}>«&nbsp;Chaque élève compte&nbsp;!&nbsp;»</p>
    </Page>
  );
}
