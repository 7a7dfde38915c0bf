/*
 * Plays a small school through two school years by seeded dice and compares, after each step, what
 * `standingReports` shows with a second reckoning made here from scratch. Each action goes two
 * ways: `#save` puts the edited content into `#reports`, as the app would, and the bare fact of
 * what was done goes into `#written`. `#page` then works out a month from those facts, the
 * teachers and the page of the month before, without reading any saved content. `#check` sets both
 * side by side for the months of the current year. The steps run only as the test draws the
 * comparisons from the generator.
 */
import { expect, test } from 'vitest';
import { Dice } from '../../../../testing/trials/dice';
import { addMonths, type YearMonth } from '../../../core/days';
import { levels as allLevels } from '../../../core/levels';
import { schoolYearOfMonth } from './months';
import type { ClassLine, MonthlyReportContent, SchoolLists, StaffLine } from './reportContent';
import { standingReports } from './standingReports';

type Figure = 'tables_bancs' | 'armoires';
const figures: readonly Figure[] = ['tables_bancs', 'armoires'];
const levels = ['CP1', 'CM2'];

/** What the director herself did in the report of one month, and whom she met in the lists while she wrote it. */
interface Written {
  /**
   * A key with null was emptied by hand, while an absent key was left alone and takes the carried
   * figure, so ask with `has`, not by value.
   */
  readonly figures: Map<Figure, number | null>;
  readonly entered: Map<string, string>;
  readonly functions: Map<string, string>;
  /**
   * Teachers stand here as `name, parti`, volunteers under the bare name, so that a teacher's
   * return can cancel his mark alone.
   */
  readonly removed: Set<string>;
  /**
   * Teachers and classes that were attached at some save of this month. They stay on its page
   * after they leave the lists.
   */
  readonly met: Set<string>;
  /**
   * Only what differs from the month before: `#save` drops an entry that says the same.
   */
  readonly doubled: Map<string, boolean>;
  /**
   * `alone` means that no count from the lists was known for the level when boys were first typed,
   * so the girls beside them stay null.
   */
  readonly boys: Map<string, { typed: number | null; alone: boolean }>;
  /**
   * Boys by level as the lists had them at the last save that found a class; this count still
   * holds once the level has none.
   */
  readonly counts: Map<string, number>;
}
/** What stands in a report, in the words of somebody who keeps it by hand. */
interface Page {
  readonly figures: Record<Figure, number | null>;
  /** With the function that the director has given them. */
  readonly staff: Map<string, string | undefined>;
  /** Whether they have two shifts. */
  readonly classes: Map<string, boolean>;
}
interface Compared {
  readonly where: string;
  readonly shown: object;
  readonly expected: object;
}
interface Teacher {
  readonly name: string;
  /**
   * The last number and function that were not empty. Unlike `sheet`, which is what the lists say
   * now, they outlive the end of a school year.
   */
  readonly said: { matricule: string; fonction: string };
  sheet: { matricule: string; fonction: string };
  here?: { readonly name: string; readonly level: string; pupils: number; attached: boolean } | undefined;
  /** He was taken out of a report while he was away: he doesn't leave a second time. */
  stays?: boolean;
}

/**
 * Two school years of a small school: reports begun in any order, figures typed and emptied, corrections in an earlier
 * month, teachers and classes in and out. After each step every report says what a person would have written.
 */
class TwoYears {
  readonly #dice: Dice;
  /**
   * `closed` is the expected page, frozen when the report was closed; without it the report is
   * open and follows the others.
   */
  readonly #reports = new Map<
    YearMonth,
    { id: string; mois: YearMonth; contenu: MonthlyReportContent; closed?: Page }
  >();
  readonly #written = new Map<YearMonth, Written>();
  readonly #teachers: Teacher[] = ['KONE Issa', 'BAMBA Rose', 'YAO Luc', 'AKA Prisca'].map((name) => ({
    name,
    ...{ said: { matricule: '', fonction: '' }, sheet: { matricule: '', fonction: '' } },
  }));
  /**
   * The lists as they were when a school year ended. `#standing` prefers them to the current ones,
   * which by then belong to the next year.
   */
  readonly #past = new Map<string, SchoolLists>();
  #september = '2026-09';
  /**
   * Numbers handed out start at 1001 and never repeat, so a figure that turns up in the wrong
   * month cannot match by chance.
   */
  #count = 1000;

  constructor(seed: number) {
    this.#dice = new Dice(seed);
  }

  *run(): Generator<Compared> {
    for (const september of ['2026-09', '2027-09']) {
      this.#september = september;
      for (let step = 0; step < 30; step++) yield* this.#step();
      // The order of the year's end matters. Everybody with a class comes back first, June
      // (September plus 9) is saved with them, and all reports are closed while the teachers still
      // have their classes. Only then are the lists kept for the past year and the classes and
      // sheets emptied for the next.
      for (const teacher of this.#teachers) if (teacher.here) this.#setAttached(teacher, true);
      this.#save(addMonths(september, 9));
      for (const month of this.#reports.keys()) this.#close(month);
      this.#past.set(this.#year, this.#lists());
      for (const teacher of this.#teachers)
        Object.assign(teacher, { here: undefined, sheet: { matricule: '', fonction: '' } });
    }
  }

  get #year() {
    return schoolYearOfMonth(this.#september);
  }
  #new = () => ++this.#count;

  *#step(): Generator<Compared> {
    const what = this.#dice.weighted({ lists: 20, write: 40, close: 4, correct: 4 });
    const month = addMonths(this.#september, this.#dice.below(9));
    // The first check finds the open reports not yet saved since the change, so they must follow
    // the lists by themselves. Saving them afterwards makes each one meet whoever is attached now,
    // and the check at the end of the step covers that.
    if (what === 'lists') {
      this.#changeLists();
      yield* this.#check('lists');
      const open = [...this.#reports].filter(([, { closed }]) => !closed).map(([each]) => each);
      for (const each of open) this.#save(each);
    } else if (what === 'write') this.#write(month);
    else if (what === 'close' && this.#reports.has(month)) this.#close(month);
    else if (what === 'correct' && this.#teachers.every(({ here }) => here?.attached !== false)) {
      // A correction opens the report again: without its frozen page, it is reckoned anew from
      // what was written and from the lists of today.
      delete this.#reports.get(month)?.closed;
      if (this.#reports.has(month)) this.#save(month);
    }
    yield* this.#check(what);
  }

  #changeLists(): void {
    const teacher = this.#dice.pick(this.#teachers)!;
    const { here, said } = teacher;
    const level = this.#dice.pick(levels)!;
    if (!here) {
      // A new class starts with 20 pupils. `#setAttached` is called though `attached` is already
      // true, because it also clears the marks of an earlier removal.
      teacher.here = { name: `${level} ${this.#new()}`, level, pupils: 20, attached: true };
      this.#setAttached(teacher, true);
    } else if (this.#dice.below(3) === 0 && !(here.attached && teacher.stays)) {
      this.#setAttached(teacher, !here.attached);
    } else if (here.attached && this.#dice.below(2)) here.pupils = this.#new();
    else if (here.attached) {
      const known = teacher.sheet;
      teacher.sheet = {
        matricule: this.#dice.below(2) ? `${this.#new()}K` : known.matricule,
        fonction: this.#dice.below(2) ? `Fonction ${this.#new()}` : known.fonction,
      };
      // An empty sheet does not wipe what was said before: a number given last year still counts
      // while this year's sheet has none.
      said.matricule = teacher.sheet.matricule || said.matricule;
      said.fonction = teacher.sheet.fonction || said.fonction;
    }
  }

  /** Who comes back is in the lists again, though the director took him out while he was in none. */
  #setAttached({ name, here }: Teacher, attached: boolean): void {
    here!.attached = attached;
    if (attached) for (const { removed } of this.#written.values()) removed.delete(`${name}, parti`);
  }

  #lists(): SchoolLists {
    const here = this.#teachers.flatMap((teacher) =>
      teacher.here?.attached ? [{ ...teacher, here: teacher.here }] : [],
    );
    return {
      ...{ calcule_le: '', directeur: 'KOUASSI Aya', classes_declarees: null },
      niveaux: levels.flatMap((niveau) => {
        // `pupils` serves as the count of boys, with one girl more: a single class of 20 gives 20
        // boys and 21 girls. A level without an attached class is left out instead of being listed
        // with 0.
        const garcons = this.#boysNow(niveau);
        return garcons === undefined ? [] : [{ niveau, garcons, filles: garcons + 1, redoublants: 0 }];
      }),
      personnel: here.map((one): StaffLine => ({
        ref: one.name,
        nom: one.name,
        ...one.sheet,
        cours: one.here.level,
        contact: '',
      })),
      classes: here.map(({ here: { name, level, pupils } }): ClassLine => ({
        ...{ ref: name, nom: name, niveau: level, effectif: pupils },
        ...{ jumelee: false, double_vacation: false, double_flux: false },
      })),
    };
  }
  /**
   * Adds up the attached classes of the level, so that two of 20 and 1001 give 1021; undefined
   * says that there is none, which is not the same as 0.
   */
  #boysNow(level: string): number | undefined {
    const classes = this.#teachers.filter(({ here }) => here?.attached && here.level === level);
    return classes.length > 0 ? classes.reduce((sum, { here }) => sum + here!.pupils, 0) : undefined;
  }

  /**
   * Built again for each use, since it holds a copy of the reports as they are now, sorted newest
   * first as `standingReports` requires.
   */
  #standing = () =>
    standingReports({
      reports: [...this.#reports.values()].toSorted((one, other) => other.mois.localeCompare(one.mois)),
      schoolOf: (year) => ({ identity: { directeur: 'KOUASSI Aya' }, lists: this.#past.get(year) ?? this.#lists() }),
      isClosed: ({ closed }) => !!closed,
    });
  #shown(month: YearMonth, standing = this.#standing()): MonthlyReportContent {
    const report = this.#reports.get(month);
    return report ? standing.today(report) : standing.proposed(month);
  }

  /**
   * Starts from what is shown today, not from what was saved last, and leaves the report open. The
   * trip through JSON keeps only what would survive being stored.
   */
  #save(month: YearMonth, edit = (content: MonthlyReportContent) => content): void {
    const contenu = JSON.parse(JSON.stringify(edit(this.#shown(month)))) as MonthlyReportContent;
    const written = this.#written.get(month) ?? {
      ...{ figures: new Map(), entered: new Map(), functions: new Map(), removed: new Set(), met: new Set() },
      ...{ doubled: new Map(), boys: new Map(), counts: new Map() },
    };
    this.#written.set(month, written);
    this.#reports.set(month, { id: month, mois: month, contenu });
    for (const { name, here } of this.#teachers) if (here?.attached) written.met.add(name).add(here.name);
    for (const level of levels) {
      const boys = this.#boysNow(level);
      if (boys !== undefined) written.counts.set(level, boys);
    }
    // what was put back as it would be anyway is no change
    for (const figure of figures)
      if (written.figures.get(figure) === this.#carried(month, figure)) written.figures.delete(figure);
    const [last] = this.#before(month);
    // Classes belong to one school year, so a September has nothing to compare with and a single
    // shift counts as no change.
    const known = last && schoolYearOfMonth(last) === this.#year ? this.#page(last).classes : undefined;
    for (const [name, doubled] of written.doubled)
      if (doubled === (known?.get(name) ?? false)) written.doubled.delete(name);
  }

  /**
   * The report must exist. Saving comes before `#page`, which needs to know whom the month has
   * met; from then on changes in earlier months no longer reach it.
   */
  #close(month: YearMonth): void {
    const report = this.#reports.get(month)!;
    if (report.closed) return;
    this.#save(month);
    this.#reports.set(month, { ...this.#reports.get(month)!, closed: this.#page(month) });
  }

  #write(month: YearMonth): void {
    if (this.#reports.get(month)?.closed) return;
    // This first save begins the report if there is none, so that `written` and the page exist.
    // Each action below is noted in `written` before its own save, because that save drops what
    // turns out to be no change.
    this.#save(month);
    const written = this.#written.get(month)!;
    const { staff, classes } = this.#page(month);
    const what = this.#dice.weighted({ figure: 6, enter: 3, change: 3, remove: 3, shift: 3, boys: 4 });
    const name = this.#dice.pick([...staff.keys()]);
    const lignes =
      (edit: (lines: readonly StaffLine[]) => readonly StaffLine[]) => (content: MonthlyReportContent) => ({
        ...content,
        personnel: { ...content.personnel, lignes: edit(content.personnel.lignes) },
      });
    if (what === 'figure') {
      const figure = this.#dice.pick(figures)!;
      const value = this.#dice.below(3) ? this.#new() : null;
      written.figures.set(figure, value);
      this.#save(month, (content) => ({ ...content, ecole: { ...content.ecole, [figure]: value } }));
    } else if (what === 'enter') {
      const nom = `BENEVOLE V${this.#new()}`;
      written.entered.set(nom, 'Aide');
      this.#save(
        month,
        lignes((lines) => [...lines, { nom, fonction: 'Aide', matricule: '', cours: '' }]),
      );
    } else if (what === 'change' && name) {
      const fonction = `Corrigée ${this.#new()}`;
      written.functions.set(name, fonction);
      this.#save(
        month,
        lignes((lines) => lines.map((line) => (line.nom === name ? { ...line, fonction } : line))),
      );
    } else if (what === 'remove' && name && ![...this.#written.values()].some(({ functions }) => functions.has(name))) {
      const teacher = this.#teachers.find((one) => one.name === name);
      // one who is attached would only come back if he left; a later report may have met him without this one
      if (teacher && (teacher.here?.attached || [...this.#reports.keys()].some((each) => each > month))) return;
      if (teacher) teacher.stays = true;
      written.removed.add(teacher ? `${name}, parti` : name);
      this.#save(
        month,
        lignes((lines) => lines.filter(({ nom }) => nom !== name)),
      );
    } else if (what === 'shift') {
      const nom = this.#dice.pick([...classes.keys()]);
      if (!nom) return;
      const double_vacation = !classes.get(nom);
      written.doubled.set(nom, double_vacation);
      this.#save(month, (content) => ({
        ...content,
        classes: content.classes.map((line) => (line.nom === nom ? { ...line, double_vacation } : line)),
      }));
    } else if (what === 'boys') {
      const level = this.#dice.pick(levels)!;
      const typed = this.#dice.below(3) ? this.#new() : null;
      const alone = written.boys.get(level)?.alone ?? !written.counts.has(level);
      // Emptying boys that stood alone leaves nothing said about the level. Where the lists have a
      // count, null is kept, as it hides that count.
      if (typed === null && alone) written.boys.delete(level);
      else written.boys.set(level, { typed, alone });
      this.#save(month, (content) => ({
        ...content,
        effectifs: {
          ...content.effectifs,
          lignes: content.effectifs.lignes.map((line) => (line.niveau === level ? { ...line, garcons: typed } : line)),
        },
      }));
    }
  }

  #before = (month: YearMonth) =>
    [...this.#reports.keys()]
      .filter((each) => each < month)
      .toSorted()
      .toReversed();
  /**
   * Goes back month by month, across the school year too, and passes over emptied ones: with 1001
   * in September and an emptied October, November gets 1001.
   */
  #carried(month: YearMonth, figure: Figure): number | null {
    for (const each of this.#before(month)) {
      const value = this.#page(each).figures[figure];
      if (value !== null) return value;
    }
    return null;
  }

  /**
   * Calls itself for the month before, directly and through `#carried`, and ends because each call
   * goes to a strictly earlier month.
   */
  #page(month: YearMonth): Page {
    const { closed } = this.#reports.get(month) ?? {};
    if (closed) return closed;
    const written = this.#written.get(month);
    const [last] = this.#before(month);
    const known = last === undefined ? undefined : this.#page(last);
    const isSameYear = last !== undefined && schoolYearOfMonth(last) === schoolYearOfMonth(month);
    const removed = new Set(
      [...this.#written].flatMap(([each, { removed: names }]) => (each <= month ? [...names] : [])),
    );
    // Staff carry over from one school year to the next, classes do not.
    const staff = new Map<string, string | undefined>(known?.staff);
    const classes = new Map<string, boolean>(isSameYear ? known?.classes : []);
    for (const { name, here } of this.#teachers) {
      const isMet = here?.attached || written?.met.has(name);
      if (isMet && !staff.has(name) && !removed.has(`${name}, parti`)) staff.set(name, undefined);
      if (here && (here.attached || written?.met.has(here.name)) && !classes.has(here.name))
        classes.set(here.name, false);
    }
    // Entered, removed, then functions: a volunteer entered and taken out in the same month is
    // gone, and a function cannot bring anyone back.
    for (const [name, fonction] of written?.entered ?? []) staff.set(name, fonction);
    for (const name of written?.removed ?? []) staff.delete(name.replace(', parti', ''));
    for (const [name, fonction] of written?.functions ?? []) if (staff.has(name)) staff.set(name, fonction);
    for (const [name, doubled] of written?.doubled ?? []) classes.set(name, doubled);
    const figure = (one: Figure) => (written?.figures.has(one) ? written.figures.get(one)! : this.#carried(month, one));
    return { figures: { tables_bancs: figure('tables_bancs'), armoires: figure('armoires') }, staff, classes };
  }

  *#check(after: string): Generator<Compared> {
    // Shared by the ten months, with or without a report; closed ones are skipped below.
    const standing = this.#standing();
    for (let index = 0; index < 10; index++) {
      const month = addMonths(this.#september, index);
      if (this.#reports.get(month)?.closed) continue;
      const { ecole, personnel, classes, effectifs } = this.#shown(month, standing);
      const page = this.#page(month);
      const written = this.#written.get(month);
      const said = (name: string) => this.#teachers.find((one) => one.name === name);
      // what the lists said last of whoever has left is not the same for each report
      const isKnown = (name: string) =>
        this.#teachers.every(
          ({ here, ...one }) => here?.attached !== false || (one.name !== name && here.name !== name),
        );
      // Staff and classes are sorted, so their order is not compared. The levels are not, so they
      // must come in the order of `allLevels`.
      const shown = {
        figures: { tables_bancs: ecole.tables_bancs, armoires: ecole.armoires },
        staff: personnel.lignes
          .map(({ nom, matricule, fonction }) => [nom, ...(isKnown(nom) ? [matricule, fonction] : [])].join('|'))
          .toSorted(),
        classes: classes
          .map(({ nom, effectif, double_vacation }) => [nom, double_vacation, isKnown(nom) && effectif].join('|'))
          .toSorted(),
        boys: effectifs.lignes
          .filter(({ niveau }) => levels.includes(niveau))
          .map(({ garcons, filles }) => [garcons, filles]),
      };
      const expected = {
        figures: page.figures,
        staff: [...page.staff]
          .map(([name, fonction]) =>
            [
              name,
              ...(isKnown(name) ? [said(name)?.said.matricule ?? '', fonction ?? said(name)?.said.fonction] : []),
            ].join('|'),
          )
          .toSorted(),
        classes: [...page.classes]
          .map(([name, doubled]) =>
            [
              ...[name, doubled],
              isKnown(name) && this.#teachers.find(({ here }) => here?.name === name)!.here!.pupils,
            ].join('|'),
          )
          .toSorted(),
        boys: levels
          .toSorted((a, b) => allLevels.indexOf(a as never) - allLevels.indexOf(b as never))
          .map((level) => {
            // Typing boys leaves the girls of the lists: with 20 listed and 1007 typed, the line
            // is 1007 and 21.
            const listed = this.#boysNow(level) ?? written?.counts.get(level) ?? null;
            const own = written?.boys.get(level);
            if (own?.alone) return [own.typed, null];
            return [own ? own.typed : listed, listed === null ? null : listed + 1];
          }),
      };
      yield { where: `${month} after ${after}`, shown, expected };
    }
  }
}

/**
 * `SCHOOLS=40+10` plays the seeds 40 to 49; without it, 0 and 1 are played. A failed comparison
 * names its seed, which can be given here to play that school alone, as in `7+1`.
 */
const [first = 0, seeds = 2] = process.env['SCHOOLS']?.split('+').map(Number) ?? [];
test('whatever is typed, taken back or changes around them, reports say what a person would have written', () => {
  for (let seed = first; seed < first + seeds; seed++)
    for (const { where, shown, expected } of new TwoYears(seed).run())
      expect(shown, `school ${seed}, ${where}`).toEqual(expected);
});
