/*
 * Shows the observations that hold for the chosen pupil or the whole class, and opens the ways to
 * observe, correct and print. The tab derives its list from the state passed in and keeps none of
 * its own. After a dialog has saved, `tellKept` has the home reload the records and offers to take
 * the observation back. While the home is busy, these actions lose their handlers.
 */
import { PencilLine, Printer, UserRound, UsersRound } from 'lucide';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';
import { EmptyState } from '../../../ui/states/EmptyState';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { kindergartenPupilName } from '../home/KindergartenHome';
import type { TabProps } from '../home/tabs';
import { disciplineLabel } from '../programme/disciplines';
import { NoPupils } from '../../schools';
import { openObservationReport } from '../report/openObservationReport';
import { dayText, textIn } from '../recordTexts';
import { appreciationLabel, visibleObservations, latestFirst } from './observation';
import { tellKept } from './keepObservations';
import { ObservationDialog, type KeptObservation } from './ObservationDialog';
import css from './observations.module.css';

/**
 * The list is sorted before it is cut, so of 75 observations the 15 oldest are left out and the
 * closing line says so.
 */
const shownAtOnce = 60;

/** What was observed of the pupils of a class, and the ways to observe them. */
export function ObservationsTab({ home, state }: TabProps) {
  const { navigator } = useRoute();
  const { programme, section, discipline, current, pupils, pupilId, records, recordsRead, store, busy } = state;
  // Corrected and withdrawn records are dropped first, then the rest is sorted. An undefined
  // `pupilId` keeps the whole class, and the order of `pupils` settles ties between records
  // entered in the same minute for the same day.
  const observations = latestFirst(visibleObservations(records, pupilId), pupils);
  // Takes the code as a parameter because a correction needs the lessons of its own discipline,
  // which may differ from the one chosen.
  const lessonsOfSectionDiscipline = (code: string) => programme.lessonSummaries(section, code);
  // The reason why nobody can be observed, or a falsy value. Without a store no reason is given,
  // but `free` is falsy as well, so both observing buttons still have no handler.
  const nobody =
    store &&
    pupils.length === 0 &&
    (current ? "Ajoutez d'abord des élèves à cette classe." : `Ajoutez d'abord une classe de ${section}.`);
  const free = store && !busy;

  // Without a record it starts a new observation; with one it corrects it. The chosen discipline
  // serves a correction only when its record names none.
  const observeOne = async (corrected?: StoredRecord) => {
    const lessons = lessonsOfSectionDiscipline((corrected && textIn(corrected, 'discipline')) || discipline);
    const kept = await navigator.show<KeptObservation>(
      <ObservationDialog home={home} lessons={lessons} corrected={corrected} />,
    );
    // No answer means that nothing was saved, so there is nothing to reload or to take back.
    if (kept) await tellKept(home, kept.text, kept.takeBack);
  };
  // The whole class is observed on a route of its own, and this tab does not wait for an answer
  // from it.
  const observeAll = () =>
    navigator.open(routes.classObservation, { home, lessons: lessonsOfSectionDiscipline(discipline) });

  // « Aucune observation » and the block on printing wait for `recordsRead`, so that a list still
  // loading is not called empty. Printing is blocked only for a whole class without observations:
  // with a pupil chosen, the report can be opened even when the list is empty.
  return (
    <>
      <p className="body-text">
        {frenchSpaces(
          "Notez ce que vous observez pendant les activités : acquis, en cours d'acquisition ou non encore acquis. Pas de note ni de rang.",
        )}
      </p>
      {store && !current && (
        <NoteBox
          text={`Vous n'avez pas de classe de ${section}. Ajoutez-la dans « Mes classes » pour suivre ses élèves.`}
        />
      )}
      {current && pupils.length === 0 && (
        <NoPupils
          classId={current.record.classroom_id}
          message="Cette classe n'a pas encore d'élèves."
          onReturn={() => home.load(section)}
        />
      )}
      <BigButton
        icon={UsersRound}
        label="Observer toute la classe"
        testId="observer_classe"
        unavailable={nobody}
        onTap={free ? observeAll : undefined}
      />
      <div className={css.buttons}>
        <BigButton
          secondary
          icon={UserRound}
          label="Observer un élève"
          testId="observer_eleve"
          unavailable={nobody}
          onTap={free ? () => observeOne() : undefined}
        />
        <BigButton
          secondary
          icon={Printer}
          label="Imprimer le bilan"
          testId="imprimer_bilan"
          unavailable={recordsRead && observations.length === 0 && !pupilId && 'Aucune observation à imprimer.'}
          onTap={busy ? undefined : () => openObservationReport(home)}
        />
      </div>
      <Select
        label="Élève"
        hint="Toute la classe"
        options={pupils.map(({ id, name }) => ({ value: id, label: name }))}
        value={pupilId}
        onChange={home.choosePupil}
        disabled={busy}
        testId="filtre_eleve"
      />
      {pupilId && <TextButton label="Voir toute la classe" onTap={() => home.choosePupil(undefined)} />}
      {recordsRead && observations.length === 0 && <EmptyState icon={UsersRound} message="Aucune observation." />}
      {observations.slice(0, shownAtOnce).map((record) => (
        <SurfaceCard key={record.id} padding="12px 6px 12px 14px" testId={`observation_${record.id}`}>
          <article className={css.observation}>
            <div className={css.texts}>
              <h3 className="title">
                {frenchSpaces(
                  `${kindergartenPupilName(pupils, record.student_id)} · ${appreciationLabel(record.donnees['appreciation'])}`,
                )}
              </h3>
              <p className="body-text">{frenchSpaces(observationLines(record).join('\n'))}</p>
            </div>
            <IconButton
              icon={PencilLine}
              size={20}
              label="Corriger (l'ancienne observation est gardée)"
              about={kindergartenPupilName(pupils, record.student_id)}
              onTap={busy ? undefined : () => observeOne(record)}
            />
          </article>
        </SurfaceCard>
      ))}
      {observations.length > shownAtOnce && (
        <p className="body-text">
          {`Les ${shownAtOnce} dernières observations sont affichées. Choisissez un élève pour voir les plus anciennes.`}
        </p>
      )}
    </>
  );
}

/**
 * Gives one to three lines: day, discipline and criterion, then what the pupil did, then the help.
 * The first always remains, since its separators are not blank; the others drop out when empty, so
 * no gap is left. With no fact and the help « une image », the result is two lines, the second
 * being « Aide : une image ».
 */
function observationLines(record: StoredRecord): string[] {
  const text = (name: string) => textIn(record, name);
  return [
    [dayText(text('date')), disciplineLabel(text('discipline')), text('critere')].join(' · '),
    text('fait_observe'),
    text('aide').trim() && `Aide : ${text('aide')}`,
  ].filter((line) => line.trim());
}
