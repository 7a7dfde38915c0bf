/*
 * Lets a teacher judge a whole class on one criterion and stores one observation for each pupil
 * who has an appreciation. The appreciations are not kept as such: they are worked out at each
 * drawing from the choices made by hand, the common « Tous acquis », the absences of the day and
 * earlier judgements. What is typed is kept as begun work, so a form that was cut off can be
 * resumed, and saving forgets it. Undoing a save takes the observations back, restores that begun
 * work and opens the form again.
 */
import { Check, Save } from 'lucide';
import { memo, useCallback, useEffect, useMemo, useState } from 'react';
import { shortDayMonth } from '../../../core/days';
import { networkErrorMessage } from '../../../core/failureMessages';
import { counted } from '../../../core/numbers';
import { textLengths } from '../../../core/textLengths';
import { BegunWork } from '../../../data/begunWork';
import { mapIn, textOf } from '../../../data/json';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { routes } from '../../../routes';
import { askToLeave } from '../../../ui/askToLeave';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { ChoiceGroup } from '../../../ui/choices/ChoiceGroup';
import { TextField } from '../../../ui/fields/TextField';
import { useLeaveGuard, useNotifier, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageFoot } from '../../../ui/pages/PageFoot';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useLoaded } from '../../../ui/states/useLoaded';
import { useBegunWork } from '../../../ui/useBegunWork';
import type { KindergartenHome } from '../home/KindergartenHome';
import { disciplineLabel } from '../programme/disciplines';
import type { LessonSummary } from '../programme/programme';
import { textIn } from '../recordTexts';
import css from './ClassObservationScreen.module.css';
import { absencesOn } from './absences';
import { keepObservations, tellKept } from './keepObservations';
import { LessonFields } from './LessonFields';
import { DayField } from '../home/DayField';
import {
  appreciationLabel,
  appreciations,
  isAppreciation,
  judgedAround,
  noLesson,
  notedOn,
  observationRefusal,
  visibleObservations,
  type Appreciation,
} from './observation';

interface ClassObservationScreenProps {
  home: KindergartenHome;
  lessons: readonly LessonSummary[];
}

/** One criterion observed in a whole class. */
export default function ClassObservationScreen({ home, lessons }: ClassObservationScreenProps) {
  const { close, navigator, showTimedMessage } = useRoute();
  const { section, discipline, current, pupils, lessonId, records } = useNotifier(home.state);
  // The key holds class and discipline, so a draft for one class does not turn up in another. The
  // object is made once and serves reading, keeping and forgetting alike.
  const [begun] = useState(
    () => new BegunWork(home.app.platform, `observations_commencees_${current?.record.classroom_id}_${discipline}`),
  );
  // Read a single time, on opening: later the stored draft follows the form and not the other way
  // round.
  const [resumed] = useState(() => begun.read());
  const [entry, setEntry] = useState(() => {
    // A resumed form keeps its own lesson, even if it had none; the lesson selected in the home
    // counts only for a new one.
    const lesson = resumed ? textOf(resumed['lesson']) : lessons.find(({ id }) => id === lessonId)?.title;
    const text = (name: string) => textOf(resumed?.[name]) ?? '';
    return { lesson, criterion: text('criterion'), date: text('date'), remark: text('remark') };
  });
  /** For a single pupil; nothing where it was taken back. */
  const [chosen, setChosen] = useState<ReadonlyMap<string, Appreciation | null>>(() => {
    const appreciationOf = mapIn(resumed?.['observed']);
    return new Map(
      pupils.flatMap(({ id }) => {
        // Three cases: an appreciation is a choice, null is a choice that was taken back, and
        // anything else means that the pupil was left alone. Going through the pupils of today
        // drops those who are no longer in the class.
        const kept = appreciationOf[id];
        return kept === null || isAppreciation(kept) ? [[id, kept] as const] : [];
      }),
    );
  });
  /** « Tous acquis » holds for all others, whatever criterion or day is chosen after it. */
  const [othersAcquired, setOthersAcquired] = useState(resumed?.['othersAcquired'] === true);
  const [saving, setSaving] = useState(false);
  // The other phone may have taken the account since: nobody waits for the answer, which tells it above the screen.
  useEffect(() => void home.app.service(kindergartenRecords).synchronise([]).catch(console.warn), [home]);
  // An empty date means that nothing was typed yet, and the form then follows the current day.
  const date = entry.date || home.today;
  /** It is of the day on which it is begun: it may have lain open, empty, overnight. */
  const change = useCallback(
    (changes: Partial<typeof entry>) => setEntry((typed) => ({ ...typed, date: typed.date || home.today, ...changes })),
    [home],
  );
  const appreciate = useCallback(
    (pupilId: string, appreciation: Appreciation | undefined) => {
      // A tap on a pupil counts as beginning too, so it fixes the day even if no field was
      // touched.
      change({});
      // Null is stored instead of removing the pupil: without an entry, « Tous acquis » would take
      // hold of the pupil again at once. A new map is needed for React to see the change.
      setChosen((before) => new Map(before).set(pupilId, appreciation ?? null));
    },
    [change],
  );
  // What all pupils share. It is trimmed here and not in the fields, so spaces can be typed but a
  // criterion of spaces counts as empty.
  const common = {
    niveau: section,
    discipline,
    date,
    critere: entry.criterion.trim(),
    fait_observe: entry.remark.trim(),
    contexte: entry.lesson ?? noLesson,
    aide: '',
  };
  const noCriterion = !common.critere && 'Écrivez ce que vous observez.';
  const observations = useMemo(() => visibleObservations(records), [records]);
  // Depends on criterion, day and context, so a pupil may become or cease to be judged while the
  // teacher types.
  const judged = judgedAround(observations, common);
  const { value: absences } = useLoaded(current && (() => absencesOn(home.app, current, date)), {
    subject: date,
  });
  // who was absent, or is judged already, keeps what the teacher chose, or nothing
  const isOther = (id: string) => !chosen.has(id) && !absences?.has(id) && !judged.has(id);
  // With « Tous acquis » on, a pupil never touched gets acquis, one chosen as en_cours keeps it,
  // and one set to null is left out. An absent pupil is left out as well unless chosen by hand.
  const observed = new Map(
    pupils.flatMap(({ id }) => {
      const appreciation = othersAcquired && isOther(id) ? 'acquis' : chosen.get(id);
      return appreciation ? [[id, appreciation] as const] : [];
    }),
  );
  // Spaces alone do not count as work, so such a form is neither kept nor guarded.
  const hasBegun = observed.size > 0 || (entry.criterion + entry.remark).trim() !== '';
  // The names must be those read on opening: lesson, criterion, date, remark, observed and
  // othersAcquired. The map becomes an object because JSON would write a map as {}.
  const typed = { ...entry, observed: Object.fromEntries(chosen), othersAcquired };
  useBegunWork(begun, hasBegun && typed);
  useLeaveGuard(hasBegun, () => askToLeave(navigator, begun));

  const allAcquired = () => {
    setOthersAcquired(true);
    // Drops the choices that were taken back, so those pupils belong to the others again; choices
    // with an appreciation remain.
    setChosen(new Map([...chosen].filter(([, appreciation]) => appreciation)));
  };

  /** Judged twice on one day for one thing, a child was misjudged before; what was written with that stays. */
  const corrections = () => {
    const noted = notedOn(observations, common);
    return [...observed].map(([pupilId, appreciation]) => {
      const corrected = noted.get(pupilId);
      // Fills an empty remark from the observation that is corrected. The form has no field for
      // aide, so the older text is carried over, or the correction would blank it.
      const written = corrected && {
        fait_observe: common.fait_observe || textIn(corrected, 'fait_observe'),
        aide: textIn(corrected, 'aide'),
      };
      // The order of the spreads matters: the texts carried over must come after the common ones.
      // For a pupil not noted that day, written is undefined and adds nothing.
      return { pupilId, corrected, observation: { ...common, ...written, appreciation } };
    });
  };

  const save = async () => {
    setSaving(true);
    let takeBack;
    try {
      // The whole class goes in one call, which returns the function that undoes it.
      takeBack = await keepObservations(home, corrections());
    } catch (failure) {
      // Only a failure frees the button again; after a success the form closes. The draft is still
      // there at this point, so nothing typed is lost.
      setSaving(false);
      showTimedMessage(observationRefusal(networkErrorMessage(failure)));
      return;
    }
    // Not before the observations are stored, and ahead of closing, so the next form for this
    // class and discipline starts empty.
    begun.forget();
    close();
    // Runs after the form has closed, with the observations and the typed values of the moment of
    // saving.
    await tellKept(home, `${counted(observed.size, 'observation enregistrée')}.`, async () => {
      await takeBack();
      // Has to come before the draft is written back: a form still open for the same key would
      // keep its own state and share the draft.
      await navigator.backTo(routes.kindergarten); // the form may be open again, empty
      // a whole class is not observed again for one slip
      await begun.keep(JSON.stringify(typed));
      void navigator.open(routes.classObservation, { home, lessons });
    });
  };

  return (
    <Page
      header={<ScreenHeader title="Observer toute la classe" />}
      footer={
        <PageFoot>
          <BigButton
            icon={Save}
            label={`Enregistrer (${counted(observed.size, 'élève')})`}
            busy={saving}
            testId="enregistrer_observations"
            unavailable={noCriterion || (observed.size === 0 && "Indiquez ce qu'a fait au moins un élève.")}
            onTap={save}
          />
        </PageFoot>
      }
    >
      <p className="emphasis">{[current?.record.nom ?? section, disciplineLabel(discipline)].join(' · ')}</p>
      {resumed && (
        <NoticeCard tone="neutre" message="Vos observations qui n'étaient pas enregistrées ont été reprises." />
      )}
      <SurfaceCard>
        <div className={css.fields}>
          <LessonFields
            lessons={lessons}
            lesson={entry.lesson}
            criterion={entry.criterion}
            onChange={change}
            lines={3}
            testId="critere_classe"
          />
          <DayField isPast today={home.today} value={date} onChange={(date) => change({ date })} />
          <TextField
            label="Remarque commune (facultatif)"
            labelAbove
            capitals="sentences"
            lines={2}
            longest={textLengths.fait_observe}
            value={entry.remark}
            onChange={(remark) => change({ remark })}
          />
        </div>
      </SurfaceCard>
      <div className={css.heading}>
        <h2 className="title">Élèves ({pupils.length})</h2>
        <TextButton icon={Check} label="Tous acquis" unavailable={noCriterion} onTap={allAcquired} />
      </div>
      <p className="body-text">
        {frenchSpaces(
          "A : acquis · EC : en cours d'acquisition · NA : non encore acquis. Laissez vide un élève non observé.",
        )}
      </p>
      <div className={css.pupils}>
        {pupils.map(({ id, name }) => (
          <PupilRow
            key={id}
            pupilId={id}
            name={name}
            absence={absences?.get(id)}
            judged={judgedText(judged.get(id))}
            value={observed.get(id)}
            onChoose={appreciate}
          />
        ))}
      </div>
    </Page>
  );
}

/** « Acquis le 05/10 » */
const judgedText = (record: StoredRecord | undefined) =>
  record && `${appreciationLabel(record.donnees['appreciation'])} le ${shortDayMonth(textIn(record, 'date'))}`;

/**
 * Their order is that of the buttons in each row, and the tests choose by place.
 */
const choices = (['acquis', 'en_cours', 'non_acquis'] as const).map((value) => ({ ...appreciations[value], value }));

interface PupilRowProps {
  pupilId: string;
  name: string;
  absence: string | undefined;
  /** Within two weeks, for the same criterion. */
  judged: string | undefined;
  /**
   * The appreciation in force, whether chosen by hand or given by « Tous acquis », so a tap on it
   * can take back either.
   */
  value: Appreciation | undefined;
  /** Nothing where the chosen one is taken back. */
  onChoose: (pupilId: string, appreciation: Appreciation | undefined) => void;
}

/**
 * Drawn again only when a prop changes, which spares a large class at each letter typed. This
 * works because onChoose stays the same function between drawings and the absence and the earlier
 * judgement come as plain texts, which compare by value.
 */
const PupilRow = memo(({ pupilId, name, absence, judged, value, onChoose }: PupilRowProps) => (
  <div className={css.pupil} data-testid={`appreciation_${pupilId}`}>
    <span className={css.name}>
      {name}
      {absence && <span className={css.known}>{absence}</span>}
      {judged && <span className={css.known}>{judged}</span>}
    </span>
    <ChoiceGroup
      label={name}
      options={choices}
      value={value}
      onChange={(appreciation) => onChoose(pupilId, appreciation === value ? undefined : appreciation)}
      className={css.choices}
      optionClassName={css.choice}
    >
      {({ label, value: choice }) => <abbr title={label}>{appreciations[choice].short}</abbr>}
    </ChoiceGroup>
  </div>
));
