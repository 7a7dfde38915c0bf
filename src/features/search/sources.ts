/*
 * Gathers all that the search can find into one flat list. Four sources are read side by side: the
 * classes with their pupils, the documents, the lessons and the tips; their results follow the
 * static entries. Each entry carries its own `open`, bound to the data as it was read, so the list
 * has to be read again after something was changed.
 */
import { BookOpen, FileText, Lightbulb, UserRound } from 'lucide';
import type { App } from '../../app';
import { preparedSchoolYear } from '../../core/schoolYears';
import { readSchoolsWithDetails } from '../../data/mainStore/reading';
import { sortPupilsByName } from '../../data/pupilOrder';
import type { PupilRecord } from '../../data/records';
import { displayNameOf } from '../../documents/fileNames';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { dataConsent } from '../conditions';
import { programmeOfLevel, weekNumberOf } from '../programme';
import { classOffers } from '../myPupils';
import { namesakeTexts } from '../pupils';
import {
  activeClass,
  activeClassOf,
  classDisplayName,
  classHub,
  classLabel,
  listClassEntries,
  thisYearFirst,
  type ClassEntry,
} from '../schools';
import { findableTips } from '../tips';
import type { Findable } from './results';
import { staticEntries } from './screens';

/**
 * All that can be found, in the order in which it is shown. Everything lies on the phone; what can't be read is left
 * out.
 */
export async function findables(app: App): Promise<readonly Findable[]> {
  // Each source has its own catch, so a failing one costs only its own entries. Promise.all keeps
  // the order of this array, whichever source ends first, and the headings on the screen follow
  // from it.
  const sources = [classesAndPupils, documents, lessons, adviceOfAllDays].map((source) => source(app).catch(() => []));
  return [...staticEntries, ...(await Promise.all(sources)).flat()];
}

/**
 * Only an explicit false hides a class or a pupil; a record without the flag counts as active.
 */
const isActive = ({ active }: { active?: boolean }) => active !== false;

/** What the class in use offers, and the pupils; none before the teacher has agreed to protect what is told of them. */
async function classesAndPupils(app: App): Promise<Findable[]> {
  // An undefined consent means not known yet, so it is checked first. Without a yes the function
  // ends before the store is touched.
  const consent = app.service(dataConsent);
  if (consent.accepted.value === undefined) await consent.check();
  if (!consent.accepted.value) return [];
  const store = await app.api.getMainStore();
  // Where there is no store, the fallback gives an empty list of schools, and the rest runs
  // through without results.
  const [schools] = (store && (await readSchoolsWithDetails(store))) ?? [[]];
  const listed = listClassEntries(schools.map(([, tree]) => tree)).filter(({ record }) => isActive(record));
  const today = app.platform.clock.today();
  // The order set here is also the order of the pupils in the results, class by class.
  const classes = thisYearFirst(listed, preparedSchoolYear(today));
  const inUse = app.service(activeClass).activeClassNotifier.value?.classId;
  // Only the class in use gives offers; where none is active, no entry matches and there are none.
  const offers = classes
    .filter(({ record }) => record.classroom_id === inUse)
    .flatMap((entry) =>
      classOffers(entry).map(({ title, line, icon, keywords = '', open }) => ({
        ...{ category: classDisplayName(entry), title, subtitle: line, icon, keywords: `classe ${keywords}` },
        // The async wrapper makes a promise of whatever `open` returns, as Findable asks for one.
        open: async (opened: App) => open(opened),
      })),
    );
  const pupils = classes.flatMap((entry) => {
    // The label is worked out against all the listed classes, so that it can differ where two
    // would read alike.
    const label = classLabel(activeClassOf(entry), classes, today);
    const namesakes = namesakeTexts(entry.record.eleves, today);
    // A missing name becomes empty text, and trim removes the space left over. The subtitle is
    // filtered likewise, so no « · » stands without something on both sides.
    return sortPupilsByName(entry.record.eleves.filter(isActive)).map((pupil) => ({
      category: 'Élèves',
      title: `${pupil.nom ?? ''} ${pupil.prenoms ?? ''}`.trim(),
      subtitle: [label, namesakes.get(pupil.student_id)].filter(Boolean).join(' · '),
      keywords: pupil.matricule ?? '',
      icon: UserRound,
      open: (opened: App) => openPupil(opened, entry, pupil),
    }));
  });
  return [...offers, ...pupils];
}

/**
 * The hub is read again only when the form ends with a truthy answer. The search list is refreshed
 * by the screen in either case.
 */
async function openPupil(app: App, { schoolId, schoolYear, record }: ClassEntry, pupil: PupilRecord): Promise<void> {
  const given = { schoolId, classId: record.classroom_id, schoolYear, pupil };
  if (await app.navigator.open(routes.pupilForm, given)) await app.service(classHub).reread();
}

const documents = async (app: App): Promise<Findable[]> =>
  (await app.service(myDocuments).listMyDocuments()).map(({ type, fichier }) => ({
    category: 'Mes documents',
    title: type,
    subtitle: displayNameOf(fichier),
    icon: FileText,
    // Each document leads to the same screen, not to the file itself.
    open: ({ navigator }) => navigator.open(routes.myDocuments),
  }));

const adviceOfAllDays = async (app: App): Promise<Findable[]> =>
  (await findableTips(app)).map((tip) => ({ ...tip, category: 'Bon à savoir', icon: Lightbulb }));

/** Of the class that the welcome screen shows. */
async function lessons(app: App): Promise<Findable[]> {
  // Without an active class, a level or a programme for it, there are no lessons to find.
  const schoolClass = app.service(activeClass).activeClassNotifier.value;
  const level = schoolClass?.level;
  const programme = level && (await programmeOfLevel(app, level));
  if (!programme) return [];
  return programme.entries.flatMap(({ semaine, discipline, contenu }) => {
    // Worked out once per programme entry: all its lines open the same week, for the class that
    // was active at the reading.
    const week = weekNumberOf(semaine);
    const open = ({ navigator }: App) => navigator.open(routes.programme, { schoolClass, week });
    // One entry per line of the content, without its leading dash: « - Les fractions » is found as
    // « Les fractions ». Lines shorter than two characters are dropped.
    return contenu
      .split('\n')
      .map((line) => line.replace(/^\s*-\s*/, '').trim())
      .filter((line) => line.length >= 2)
      .map((title) => ({
        category: `Programme ${level}`,
        title,
        subtitle: `${semaine} · ${discipline}`,
        icon: BookOpen,
        open,
      }));
  });
}
