/*
 * Lets the teacher choose a lesson and session, adjust number, duration, week and day, and ask for
 * the sheet. While no lesson is chosen and the records are read, the next session of the plan is
 * filled in through `chooseSession`. The fields show what was typed, or else the values of `place`
 * and the suggested number. The last button prepares the sheet with that same `place`, or adds a
 * class where the section has none.
 */
import { BookOpen, FilePenLine, GraduationCap, ListChecks } from 'lucide';
import { useEffect, useMemo } from 'react';
import { BigButton } from '../../../ui/BigButton';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useBegunWork } from '../../../ui/useBegunWork';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { DayField } from '../home/DayField';
import type { TabProps } from '../home/tabs';
import { lessonLabel } from '../programme/lessonLabel';
import { sessionsOfLesson } from '../programme/sessionsOfLesson';
import { sourceTitle } from '../programme/sourceText';
import { addClassForSheet } from './addClassForSheet';
import { begunSheet } from './begunSheet';
import css from './preparing.module.css';
import { changeSheet, chooseSession, prepareKindergartenSheet } from './prepareKindergartenSheet';
import { servedDays } from '../planning/heldLessons';
import { SessionMaterial } from './SessionMaterial';
import { suggestNextSheetNumber, type SheetChoice } from './sheetChoice';
import { useSheetPlan } from './useSheetPlan';

/** The lesson sheet of one session of the programme. */
export function SheetPreparationTab({ home, state }: TabProps) {
  const { programme, section, discipline, current, store, recordsRead, lessonId, sheet, busy } = state;
  // `void` makes the effect return undefined; React would otherwise be handed the promise as a
  // cleanup function. The sheets are loaded again when the section or the class changes.
  useEffect(() => void home.loadSheets(), [home, section, current]);
  // what was chosen yesterday stays of yesterday, whatever is drawn anew since
  const begun = useMemo(
    () => begunSheet({ section, discipline, lessonId, sheet }, home.today),
    [home, section, discipline, lessonId, sheet],
  );
  // `begun` is false while no lesson is chosen or while the choice is still the plan's own, so a
  // mere proposal does not count as work begun. The memo keeps the same object between drawings
  // until one of the choices changes.
  useBegunWork(home.begun, begun);
  const { next, place } = useSheetPlan({ home, state });
  // Once `chooseSession` has set a lesson, this turns undefined and the effect below does nothing
  // more. If the lesson of the session is unknown, `lessonId` stays undefined, but `proposed` is
  // unchanged too, so the effect does not run in a loop. Clearing `lessonId` after a sheet is made
  // opens the way for the next proposal.
  const proposed = lessonId === undefined && recordsRead ? next : undefined;
  useEffect(() => {
    // The `true` marks the choice as the plan's. The first change by the teacher through
    // `changeSheet` sets the mark back to false.
    if (proposed) chooseSession(home, proposed, true);
  }, [home, proposed]);
  // The sentence that depends on this reads the first entry of `place.served` without a check, so
  // the text has to be empty or undefined when no lesson is served.
  const served = servedDays(place.served);
  // A field that the teacher empties holds '', and `??` lets that stand: the suggested number,
  // duration or week does not jump back in while typing. The suggestion returns when the value is
  // undefined.
  const change = (changes: Partial<SheetChoice>) => changeSheet(home, changes);
  // Choosing another lesson clears the session but leaves the old activity and method ids in
  // place, so the session has to be part of this test. Number and duration are not tested here;
  // `sheetWish` refuses them when the button is tapped.
  const complete = lessonId && sheet.sessionId && sheet.activityId && sheet.methodId;
  return (
    <>
      {store && !current && (
        <NoteBox warning text={`Aucune classe ${section} pour l'instant : ajoutez-la pour générer la fiche.`} />
      )}
      <SurfaceCard>
        <div className={css.fields}>
          <Select
            label="Leçon"
            icon={BookOpen}
            options={programme
              .lessonsOfSectionDiscipline(section, discipline)
              .map((lesson) => ({ value: lesson.id, label: lessonLabel(lesson) }))}
            value={lessonId}
            onChange={(id) => home.change({ lessonId: id, sheet: { ...sheet, proposed: false, sessionId: undefined } })}
            disabled={busy}
            testId="maternelle_lecon"
          />
          <Select
            label="Séance"
            icon={ListChecks}
            options={sessionsOfLesson(programme, section, discipline, lessonId).map((session) => ({
              value: session.id,
              label: frenchSpaces(sourceTitle(session.libelle_source)),
            }))}
            value={sheet.sessionId}
            onChange={(id) => chooseSession(home, id)}
            disabled={busy}
            testId="maternelle_seance"
          />
        </div>
      </SurfaceCard>
      {sheet.sessionId && (
        <>
          <SessionMaterial home={home} state={state} sessionId={sheet.sessionId} />
          <SurfaceCard>
            <div className={css.fields}>
              <div className={css.pair}>
                <TextField
                  label="N° de fiche"
                  keyboard="numeric"
                  value={sheet.number ?? suggestNextSheetNumber(state)}
                  onChange={(number) => change({ number })}
                  testId="numero_fiche"
                />
                <TextField
                  label="Durée (minutes)"
                  keyboard="numeric"
                  value={sheet.minutes ?? place.minutes}
                  onChange={(minutes) => change({ minutes })}
                  testId="duree_fiche"
                />
                <TextField
                  label="Semaine (facultatif)"
                  value={sheet.week ?? place.week}
                  onChange={(week) => change({ week })}
                  testId="semaine_fiche"
                />
                <DayField today={home.today} value={place.date} onChange={(date) => change({ date })} />
              </div>
              {served && (
                <p className="body-text">
                  {frenchSpaces(
                    `« ${place.served[0]!.name} » : cette séance sert ${served}.${place.served.length > 1 ? ' Les enfants y passent par groupes : deux ou trois groupes par jour.' : ''}`,
                  )}
                </p>
              )}
            </div>
          </SurfaceCard>
        </>
      )}
      {current || !store ? (
        <BigButton
          icon={FilePenLine}
          label="Préparer la fiche"
          testId="preparer_fiche_maternelle"
          unavailable={!complete && (lessonId ? 'Choisissez la séance.' : 'Choisissez la leçon, puis la séance.')}
          onTap={current && !busy ? () => prepareKindergartenSheet(home, place) : undefined}
        />
      ) : (
        <BigButton
          icon={GraduationCap}
          label="Ajouter une classe avant de générer la fiche"
          testId="ajouter_classe_maternelle"
          onTap={!busy ? () => addClassForSheet(home) : undefined}
        />
      )}
    </>
  );
}
