/*
 * Keeps a bureau for each school year under a key of its own, with a list of the years beside it.
 * `read` goes to what is stored, while `open` gives the form that screens change and that saves
 * itself through `bureauToJson`. Both begin with an empty bureau where nothing can be read.
 */
import type { App } from '../../../app';
import type { CommitteeKind } from '../../../core/committees';
import { onceForEach } from '../../../core/onceForEach';
import { currentSchoolYearLabel } from '../../../core/schoolYears';
import { keptObject } from '../../../data/keptObject';
import { openedForm, type OpenedForm } from '../../../data/openedForm';
import { teacherProfile } from '../../../data/teacherProfile';
import type { Bureau } from './bureau';
import { parseBureauJson, bureauToJson } from './storedBureau';

/** The bureaus of a committee on this phone, one for each school year. */
export function committeeBureaus(app: App, committee: CommitteeKind) {
  const { preferences, clock } = app.platform;
  const yearsKey = `bureau_${committee}_annees_v2`;
  const keyOf = (year: string) => `bureau_${committee}_${year}_v2`;
  const currentYear = currentSchoolYearLabel(
    app.service(teacherProfile).currentTeacherProfile.value.schoolYear,
    clock.today(),
  );
  // Read anew at each call, so that a year added since is seen.
  const storedYears = () => preferences.getList(yearsKey) ?? [];
  const addBureauYear = (year: string) =>
    storedYears().includes(year)
      ? Promise.resolve(true)
      : preferences.setList(yearsKey, [...storedYears(), year].toSorted());
  const kept = (year: string) => keptObject(preferences, keyOf(year), parseBureauJson);
  const read = (year: string): Bureau => kept(year).read() ?? [];

  return {
    currentYear,
    /** The newest first; this one always among them. */
    years: (): string[] => [...new Set([...storedYears(), currentYear])].toSorted().toReversed(),
    read,
    // The year is listed along with the bureau, since `years` goes by the list and not by the
    // keys. The key holds committee and year, so one service can serve the forms of all
    // committees.
    open: (year: string): OpenedForm<Bureau> =>
      app.service(openedBureaus)(keyOf(year), () =>
        openedForm(read(year), (bureau) => Promise.all([kept(year).save(bureauToJson(bureau)), addBureauYear(year)])),
      ),
  };
}

const openedBureaus = () => onceForEach<OpenedForm<Bureau>>();
