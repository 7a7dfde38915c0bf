/*
 * Shows the plan of one discipline as a card for each week, with buttons to propose, add to or
 * print the plan, and below them the journal and the daily timetable. The stored records are the
 * source of everything: planned sessions and done days are derived from them, then matched with
 * the lessons of the class timetable to find the week of each session. At first only the opened
 * week and the one after it are shown; the weeks around them wait behind two buttons. The screen
 * itself writes nothing, but hands `home` to the planning actions.
 */
import { BookCheck, CalendarClock, CalendarPlus, CalendarRange, History, Printer } from 'lucide';
import { useMemo, useState } from 'react';
import { compareTexts } from '../../../core/compareTexts';
import { withDe } from '../../../core/frenchWords';
import { safeParse } from '../../../core/safeParse';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { BigButton } from '../../../ui/BigButton';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { TabProps } from '../home/tabs';
import { normaliseClockText } from '../../timetable';
import { disciplineLabel } from '../programme/disciplines';
import { sourceTitle } from '../programme/sourceText';
import { dayText, textIn } from '../recordTexts';
import css from './planning.module.css';
import { begunSessions, heldLessons, planBegan } from './heldLessons';
import { doneDays, plannedSessions, shownWeek, weekNumber } from './plannedSessions';
import { useClassWeeks } from './useClassWeeks';
import { addPlannedSession, proposeDistribution } from './planningActions';
import { exportDistribution } from './exportDistribution';
import { WeekCard } from './WeekCard';

/** The sessions of the year, week by week, with those that were done. */
export function SessionDistributionScreen({ home, state }: TabProps) {
  const { programme, section, discipline, current, records, recordsRead, store, busy } = state;
  // Of every discipline: the print button depends on this list, while the cards and notes use
  // `shown`.
  const planned = plannedSessions(records);
  const done = doneDays(records);
  const { timetable, isRead, calendar, schoolYear } = useClassWeeks({ home, state });
  // Undefined as long as there is no timetable. It takes the sessions of every discipline, not
  // only the shown one. The memo depends on `records` and not on `planned`, which is worked out
  // again at each render.
  const held = useMemo(
    () => timetable && heldLessons(programme, begunSessions(plannedSessions(records)), timetable, planBegan(records)),
    [programme, records, timetable],
  );
  const shown = planned.filter((record) => textIn(record, 'discipline') === discipline);
  const today = home.app.platform.clock.today();
  // The list of weeks and the filter of each card must both use this function. Otherwise a session
  // could fall into a week that has no card, or be missing from its own.
  const weekOf = (record: StoredRecord) => shownWeek(record, held, today);
  // Stays empty until the timetable is read, because the week of a session may depend on the
  // lessons in which it is held. The set drops repeated weeks, and sorting the ISO texts puts them
  // in calendar order, so 2026-12-14 comes before 2027-01-04.
  const weeks = isRead ? [...new Set(shown.map(weekOf))].sort(compareTexts) : [];
  // Nothing sets this or `showsLater` back to false: once unfolded, the weeks stay so while the
  // screen is mounted.
  const [showsPast, setShowsPast] = useState(false);
  const [showsLater, setShowsLater] = useState(false);
  // Planning needs a class, its records and no other work under way. Printing only waits for
  // `busy`, as it changes no record.
  const canPlan = current && recordsRead && !busy;
  // Requires `store` so that a screen which is still loading does not claim that the class is
  // missing.
  const noClass = store && !current && `Ajoutez d'abord une classe de ${section}.`;
  // That of today, or the last one before it.
  const opened = weeks.findLast((week) => week <= today) ?? weeks[0];
  // The index of the opened week is also the number of weeks before it. When every week is still
  // to come, the first one is opened and this is 0. Without weeks it is -1, which hides the button
  // and leaves the slice below empty.
  const past = weeks.indexOf(opened ?? '');
  // The 2 stands for the opened week and the next one, both shown. With 5 weeks and the third
  // opened, `past` is 2, the slice gives indexes 2 and 3, and 1 later week remains. When the last
  // week is opened this is -1, so the button is left out.
  const later = weeks.length - past - 2;
  return (
    <>
      {store && !current && (
        <NoteBox
          text={`Vous n'avez pas de classe de ${section}. Ajoutez-la dans « Mes classes » pour organiser son année.`}
        />
      )}
      <BigButton
        icon={CalendarRange}
        label="Proposer ma répartition"
        testId="proposer_repartition"
        unavailable={noClass}
        onTap={canPlan ? () => proposeDistribution(home) : undefined}
      />
      <div className={css.buttons}>
        <BigButton
          secondary
          icon={CalendarPlus}
          label="Ajouter une séance"
          testId="ajouter_seance"
          unavailable={
            noClass ||
            (!programme.baseOfSectionDiscipline(section, discipline) && "Le programme n'a pas de séance ici.")
          }
          onTap={canPlan ? () => addPlannedSession(home) : undefined}
        />
        <BigButton
          secondary
          icon={Printer}
          label="Imprimer la répartition"
          testId="imprimer_repartition"
          unavailable={recordsRead && planned.length === 0 && 'Votre répartition est encore vide.'}
          onTap={busy ? undefined : () => exportDistribution(home)}
        />
      </div>
      {recordsRead && current && shown.length === 0 && (
        <NoteBox
          text={`Aucune séance ${withDe(disciplineLabel(discipline))} dans votre répartition. Touchez « Proposer ma répartition » : toutes les séances du programme sont réparties semaine par semaine, puis vous les ajustez.`}
        />
      )}
      {shown.length > 0 && (
        <p className="body-text">Touchez une séance pour préparer sa fiche, et le cercle une fois qu'elle est faite.</p>
      )}
      <div>
        {past > 0 && !showsPast && (
          <TextButton
            icon={History}
            label={`Voir ${past === 1 ? 'la semaine passée' : `les ${past} semaines passées`}`}
            testId="semaines_passees"
            onTap={() => setShowsPast(true)}
          />
        )}
        {weeks.slice(showsPast ? 0 : past, showsLater ? undefined : past + 2).map((week) => {
          // Has at least one session, since `week` comes from the same `weekOf` over the same
          // list.
          const sessions = shown.filter((record) => weekOf(record) === week);
          // A week whose text does not parse as a date gets no number, and the title of its card
          // then goes without one.
          const number = safeParse(week) && weekNumber(calendar[schoolYear], week);
          return (
            <WeekCard
              key={week}
              {...{ home, week, number, sessions, done, held, busy }}
              startExpanded={week === opened}
            />
          );
        })}
        {later > 0 && !showsLater && (
          <TextButton
            icon={CalendarRange}
            label={`Voir ${later === 1 ? 'la semaine suivante' : `les ${later} semaines suivantes`}`}
            testId="semaines_suivantes"
            onTap={() => setShowsLater(true)}
          />
        )}
        <ExpandableSection asCard icon={BookCheck} title="Journal : séances réalisées" testId="journal_maternelle">
          <Journal records={records} />
        </ExpandableSection>
        <ExpandableSection asCard icon={CalendarClock} title="Emploi du temps de la journée">
          {programme.sectionDayPlanning(section).map(({ jour, creneaux }) => (
            <ExpandableSection key={jour} title={jour}>
              <ul className={css.rows}>
                {creneaux?.map(({ debut, fin, activite_source }) => (
                  <li key={debut + activite_source} className="emphasis">
                    {frenchSpaces(`${normaliseClockText(debut)}–${normaliseClockText(fin)} · ${activite_source}`)}
                  </li>
                ))}
              </ul>
            </ExpandableSection>
          ))}
        </ExpandableSection>
      </div>
    </>
  );
}

/** Of every discipline, the latest first. */
function Journal({ records }: Pick<TabProps['state'], 'records'>) {
  // `filter` gives a new array, so the sort in place leaves the shared `records` in their order.
  // The arguments of the comparison are swapped to put the latest date first; entries of the same
  // day keep the order of the records.
  const entries = records
    .filter(({ type }) => type === 'journal')
    .sort((one, other) => compareTexts(textIn(other, 'date'), textIn(one, 'date')));
  if (entries.length === 0) return <p className="body-text">Aucune séance réalisée.</p>;
  return (
    <ul className={css.rows}>
      {entries.map((entry) => (
        <li key={entry.id}>
          <p className="emphasis">
            {frenchSpaces(`${dayText(textIn(entry, 'date'))} · ${sourceTitle(entry.donnees['libelle'])}`)}
          </p>
          <p className="body-text">{disciplineLabel(textIn(entry, 'discipline'))}</p>
        </li>
      ))}
    </ul>
  );
}
