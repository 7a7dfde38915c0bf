import { onceForEach } from '../../../../core/onceForEach';
import type { Received } from '../../../../api/answerForm';
import type { StaffMember } from '../../../../core/directorAnswers';
import type { App } from '../../../../app';
import { keyInYear, schoolYearOf } from '../../../../core/schoolYears';
import { isJsonMap, textOf } from '../../../../data/json';
import { keptObject } from '../../../../data/keptObject';

/** What the school's pyramid asks for and the staff list does not hold: label, and the value that most have. */
export const figureColumns = {
  type_cours: ['Type de cours', '1'],
  vacation: ['Vacation', '1'],
  malade_avec: ['Malade avec cert.', ''],
  malade_sans: ['Malade sans cert.', ''],
  rpl: ['RPL', ''],
} as const;
export type FigureColumn = keyof typeof figureColumns;
export type StaffFigures = Readonly<Record<FigureColumn, string>>;
export const columns = Object.keys(figureColumns) as FigureColumn[];

export const personKey = ({ ref, nom }: Received<StaffMember>): string => String(ref ?? nom ?? '');

/** `app.service(typedFigures)(year)`: what the director typed, by person, kept on this phone with every keystroke. */
export const typedFigures = ({ platform: { preferences } }: App) => {
  const ofYears = onceForEach<TypedFigures>();
  return (year: string | undefined): TypedFigures => {
    const known = schoolYearOf(year);
    return ofYears(known, () => new TypedFigures(keptObject(preferences, keyInYear(storedKey, known))));
  };
};
const storedKey = 'directeur_fiche4_saisie_v1';

export class TypedFigures {
  /** By person. The first version went by their number, or else by their name. */
  readonly #typed = new Map<string, Partial<Record<FigureColumn, string>>>();

  constructor(private readonly kept: ReturnType<typeof keptObject>) {
    for (const [person, values] of Object.entries(kept.read() ?? {}))
      if (isJsonMap(values))
        this.#typed.set(
          person,
          Object.fromEntries(
            columns.flatMap((column) => {
              const text = textOf(values[column]);
              return text === undefined ? [] : [[column, text]];
            }),
          ),
        );
  }

  staffFieldValue(line: Received<StaffMember>, column: FigureColumn): string {
    const keys = [personKey(line), line.matricule?.trim(), line.nom];
    const typed = keys.flatMap((key) => (key ? (this.#typed.get(key)?.[column] ?? []) : []));
    return typed[0] ?? figureColumns[column][1];
  }

  async type(line: Received<StaffMember>, column: FigureColumn, text: string): Promise<void> {
    const person = personKey(line);
    this.#typed.set(person, { ...this.#typed.get(person), [column]: text.trim() });
    await this.kept.save(Object.fromEntries(this.#typed));
  }

  /** For the document: the figures of everyone on the list, by number. */
  staffFormSaisie(lines: readonly Received<StaffMember>[]): Readonly<Record<string, StaffFigures>> {
    const figuresOf = (line: Received<StaffMember>) =>
      Object.fromEntries(columns.map((column) => [column, this.staffFieldValue(line, column)])) as StaffFigures;
    return Object.fromEntries(lines.map((line) => [String(line.numero), figuresOf(line)]));
  }
}
