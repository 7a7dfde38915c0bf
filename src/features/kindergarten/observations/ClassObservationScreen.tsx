import { Check, Save } from 'lucide';
import { memo, useCallback, useState } from 'react';
import { networkErrorMessage } from '../../../core/failureMessages';
import { counted } from '../../../core/numbers';
import { textLengths } from '../../../core/textLengths';
import { BegunWork } from '../../../data/begunWork';
import { mapIn, textOf } from '../../../data/json';
import { routes } from '../../../routes';
import { askToLeave } from '../../../ui/askToLeave';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { ChoiceGroup } from '../../../ui/choices/ChoiceGroup';
import { TextField } from '../../../ui/fields/TextField';
import { useLeaveGuard, useRoute } from '../../../ui/navigator';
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
import css from './ClassObservationScreen.module.css';
import { absencesOn } from './absences';
import { keepObservations, tellKept } from './keepObservations';
import { LessonFields } from './LessonFields';
import { DayField } from '../home/DayField';
import { appreciations, isAppreciation, noLesson, observationRefusal, type Appreciation } from './observation';

interface ClassObservationScreenProps {
  home: KindergartenHome;
  lessons: readonly LessonSummary[];
}

/** One criterion observed in a whole class. */
export default function ClassObservationScreen({ home, lessons }: ClassObservationScreenProps) {
  const { close, navigator, showTimedMessage } = useRoute();
  const { section, discipline, current, pupils, lessonId } = home.state.value;
  const [begun] = useState(
    () => new BegunWork(home.app.platform, `observations_commencees_${current?.record.classroom_id}_${discipline}`),
  );
  const [resumed] = useState(() => begun.read());
  const [entry, setEntry] = useState(() => {
    const lesson = resumed ? textOf(resumed['lesson']) : lessons.find(({ id }) => id === lessonId)?.title;
    const text = (name: string) => textOf(resumed?.[name]) ?? '';
    return { lesson, criterion: text('criterion'), date: text('date') || home.today, remark: text('remark') };
  });
  const [observed, setObserved] = useState<ReadonlyMap<string, Appreciation>>(() => {
    const appreciationOf = mapIn(resumed?.['observed']);
    return new Map(
      pupils.flatMap(({ id }) => (isAppreciation(appreciationOf[id]) ? [[id, appreciationOf[id]] as const] : [])),
    );
  });
  const [saving, setSaving] = useState(false);
  const change = (changes: Partial<typeof entry>) => setEntry((typed) => ({ ...typed, ...changes }));
  const appreciate = useCallback(
    (pupilId: string, appreciation: Appreciation) =>
      setObserved((before) => {
        const after = new Map(before);
        if (before.get(pupilId) === appreciation) after.delete(pupilId);
        else after.set(pupilId, appreciation);
        return after;
      }),
    [],
  );
  const { value: absences } = useLoaded(current && (() => absencesOn(home.app, current, entry.date)), {
    subject: entry.date,
  });
  const hasBegun = observed.size > 0 || (entry.criterion + entry.remark).trim() !== '';
  useBegunWork(begun, hasBegun && { ...entry, observed: Object.fromEntries(observed) });
  useLeaveGuard(hasBegun, () => askToLeave(navigator, begun));

  /** Who was absent keeps what the teacher chose, or nothing. */
  const allAcquired = () => {
    const present = pupils.filter(({ id }) => !absences?.has(id));
    setObserved(new Map([...observed, ...present.map(({ id }) => [id, 'acquis'] as const)]));
    if (present.some(({ id }) => (observed.get(id) ?? 'acquis') !== 'acquis'))
      showTimedMessage(`Tous les élèves${present.length < pupils.length ? ' présents' : ''} sont notés « acquis ».`, {
        label: 'Annuler',
        undone: 'Appréciations comme avant.',
        // what was noted otherwise since stays
        run: () =>
          setObserved((now) => {
            const changed = new Set(present.flatMap(({ id }) => (now.get(id) === 'acquis' ? id : [])));
            const others = [...now].filter(([id]) => !changed.has(id));
            return new Map([...others, ...[...observed].filter(([id]) => changed.has(id))]);
          }),
      });
  };

  const save = async () => {
    const common = {
      niveau: section,
      discipline,
      date: entry.date,
      critere: entry.criterion.trim(),
      fait_observe: entry.remark.trim(),
      contexte: entry.lesson ?? noLesson,
      aide: '',
    };
    setSaving(true);
    let takeBack;
    try {
      takeBack = await keepObservations(
        home,
        [...observed].map(([pupilId, appreciation]) => ({ pupilId, observation: { ...common, appreciation } })),
      );
    } catch (failure) {
      setSaving(false);
      showTimedMessage(observationRefusal(networkErrorMessage(failure)));
      return;
    }
    begun.forget();
    close();
    const typed = JSON.stringify({ ...entry, observed: Object.fromEntries(observed) });
    await tellKept(home, `${counted(observed.size, 'observation enregistrée')}.`, async () => {
      await takeBack();
      await navigator.backTo(routes.kindergarten); // the form may be open again, empty
      // a whole class is not observed again for one slip
      await begun.keep(typed);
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
            unavailable={
              (!entry.criterion.trim() && 'Écrivez ce que vous observez.') ||
              (observed.size === 0 && "Indiquez ce qu'a fait au moins un élève.")
            }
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
          <DayField isPast today={home.today} value={entry.date} onChange={(date) => change({ date })} />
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
        <TextButton icon={Check} label="Tous acquis" onTap={allAcquired} />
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
            value={observed.get(id)}
            onChoose={appreciate}
          />
        ))}
      </div>
    </Page>
  );
}

const choices = (['acquis', 'en_cours', 'non_acquis'] as const).map((value) => ({ ...appreciations[value], value }));

interface PupilRowProps {
  pupilId: string;
  name: string;
  absence: string | undefined;
  value: Appreciation | undefined;
  /** Told again for the chosen one, which takes it back. */
  onChoose: (pupilId: string, appreciation: Appreciation) => void;
}

const PupilRow = memo(({ pupilId, name, absence, value, onChoose }: PupilRowProps) => (
  <div className={css.pupil} data-testid={`appreciation_${pupilId}`}>
    <span className={css.name}>
      {name}
      {absence && <span className={css.absence}>{absence}</span>}
    </span>
    <ChoiceGroup
      label={name}
      options={choices}
      value={value}
      onChange={(appreciation) => onChoose(pupilId, appreciation)}
      className={css.choices}
      optionClassName={css.choice}
    >
      {({ label, value: choice }) => <abbr title={label}>{appreciations[choice].short}</abbr>}
    </ChoiceGroup>
  </div>
));
