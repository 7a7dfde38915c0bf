import type { App } from '../../../app';
import type { CommitteeKind } from '../../../core/committees';
import { Notifier } from '../../../core/notifier';
import { onceForEach } from '../../../core/onceForEach';
import { currentSchoolYearLabel, firstSchoolYear } from '../../../core/schoolYears';
import { keptObject } from '../../../data/keptObject';
import { teacherProfile } from '../../../data/teacherProfile';
import type { Bureau } from './bureau';
import { parseBureauJson, bureauToJson } from './storedBureau';

export interface OpenedBureau {
  readonly current: Notifier<Bureau>;
  /** Shows the change, then writes the whole bureau; fails where the phone refuses it. */
  readonly change: (edit: (bureau: Bureau) => Bureau) => Promise<void>;
}

/** The bureaus of a committee on this phone, one for each school year. */
export function committeeBureaus(app: App, committee: CommitteeKind) {
  const { preferences, clock } = app.platform;
  const yearsKey = `bureau_${committee}_annees_v2`;
  const keyOf = (year: string) => `bureau_${committee}_${year}_v2`;
  const currentYear = currentSchoolYearLabel(
    app.service(teacherProfile).currentTeacherProfile.value.schoolYear,
    clock.today(),
  );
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
    /** A bureau from before they were kept by year is of the first one. It is removed only once it is copied. */
    async migrateLegacyBureau(): Promise<void> {
      const undated = `bureau_${committee}_v1`;
      const text = preferences.getText(undated);
      if (text === undefined) return;
      const isFree = preferences.getText(keyOf(firstSchoolYear)) === undefined;
      const copied = await preferences.setText(isFree ? keyOf(firstSchoolYear) : `${undated}_ancien`, text);
      if (copied && (!isFree || (await addBureauYear(firstSchoolYear)))) await preferences.remove(undated);
    },
    /** One for the whole application: « Annuler » may come after its screen was closed and opened again. */
    open: (year: string): OpenedBureau =>
      app.service(openedBureaus)(keyOf(year), () => {
        const current = new Notifier(read(year));
        return {
          current,
          async change(edit) {
            current.value = edit(current.value);
            await Promise.all([kept(year).save(bureauToJson(current.value)), addBureauYear(year)]);
          },
        };
      }),
  };
}

const openedBureaus = () => onceForEach<OpenedBureau>();
