import { UnreadableAnswerError } from '../../core/errors';
import { isJsonMap, mapIn, textOf, type JsonMap } from '../json';
import { classFields, pupilFields, schoolFields } from '../records';

// The backend's answers, read whole before anything of them is stored.

export interface SchoolSnapshot {
  readonly school_id: string;
  /** Without its classes. */
  readonly record: JsonMap;
  readonly version: string | undefined;
  /** The lists of classes and pupils are complete. */
  readonly complete: boolean;
  readonly classes: readonly {
    readonly classroom_id: string;
    /** Without its pupils. */
    readonly record: JsonMap;
    readonly version: string | undefined;
    readonly pupils: readonly {
      readonly student_id: string;
      readonly record: JsonMap;
      readonly version: string | undefined;
    }[];
  }[];
}

const textFields = Object.entries({ ...schoolFields, ...classFields, ...pupilFields }).flatMap(([name, kind]) =>
  kind === 'text' ? [name] : [],
);

/**
 * A school, class or pupil whose texts are texts: a number that was sent for one is written out, anything else is left
 * out. Screens draw what is stored, and a wrong one would keep the home screen from opening, offline for good.
 */
export function withTexts(record: JsonMap): JsonMap {
  const wrong = textFields.filter((name) => typeof (record[name] ?? '') !== 'string');
  if (wrong.length === 0) return record;
  return { ...record, ...Object.fromEntries(wrong.map((name) => [name, textOf(record[name]) ?? null])) };
}

export function readSchoolSnapshot(answer: JsonMap): SchoolSnapshot {
  const { classes: listed, _versions: versions, ...record } = answer;
  const school_id = textOf(answer['school_id']);
  if (!school_id) throw new UnreadableAnswerError('ecole sans school_id');
  const complete = answer['_snapshot_complet'] === true;
  const list = (value: unknown): readonly unknown[] => {
    if (Array.isArray(value)) return value;
    if (value === undefined && !complete) return [];
    throw incomplete();
  };
  const entry = (value: unknown, member: string): { id: string; record: JsonMap } => {
    if (!isJsonMap(value) || (complete && typeof value[member] !== 'string')) throw incomplete();
    return { id: textOf(value[member]) ?? '', record: withTexts(value) };
  };
  const versionOf = mapIn(versions);
  return {
    school_id,
    record: withTexts(record),
    version: textOf(versionOf['ecole']),
    complete,
    classes: list(listed).flatMap((value) => {
      const { id: classroom_id, record: withPupils } = entry(value, 'classroom_id');
      const { eleves, ...classRecord } = withPupils;
      const pupils = list(eleves).flatMap((pupil) => {
        const { id: student_id, record: pupilRecord } = entry(pupil, 'student_id');
        const version = textOf(mapIn(versionOf['eleves'])[student_id]);
        return student_id ? [{ student_id, record: pupilRecord, version }] : [];
      });
      const version = textOf(mapIn(versionOf['classes'])[classroom_id]);
      return classroom_id ? [{ classroom_id, record: classRecord, version, pupils }] : [];
    }),
  };
}

const incomplete = () => new UnreadableAnswerError('Instantané scolaire incomplet : copie précédente conservée');

export interface ClassMarksAnswer {
  readonly marks: readonly {
    readonly student_id: string;
    readonly type_evaluation: string;
    readonly discipline: string;
    readonly record: JsonMap;
    readonly version: string | undefined;
  }[];
  readonly comments: readonly {
    readonly student_id: string;
    readonly texte: string | undefined;
    readonly version: string | undefined;
  }[];
  readonly versionOfMark: (pupil: string, evaluation: string, subject: string) => string | undefined;
}

/** The marks and appreciations of the year asked; entries of another year or without their keys are left out. */
export function readClassMarksAnswer(answer: JsonMap, year: string): ClassMarksAnswer {
  const { notes, appreciations = [] } = answer;
  // a cut answer would erase the marks of the class
  if (!Array.isArray(notes) || !Array.isArray(appreciations)) throw new UnreadableAnswerError('notes is not a list');
  const versions = mapIn(answer['versions']);
  const versionOf = (list: string, ...key: string[]) => textOf(mapIn(versions[list])[key.join('|')]);
  const versionOfMark = (pupil: string, evaluation: string, subject: string) =>
    versionOf('notes', pupil, year, evaluation, subject);
  return {
    versionOfMark,
    marks: notes.flatMap((record: unknown) => {
      if (!isJsonMap(record) || record['annee_scolaire'] !== year) return [];
      const { student_id, type_evaluation, discipline } = record;
      if (typeof student_id !== 'string' || typeof type_evaluation !== 'string' || typeof discipline !== 'string')
        return [];
      const version = versionOfMark(student_id, type_evaluation, discipline);
      return [{ student_id, type_evaluation, discipline, record, version }];
    }),
    comments: appreciations.flatMap((record: unknown) => {
      if (!isJsonMap(record) || record['annee_scolaire'] !== year || typeof record['student_id'] !== 'string')
        return [];
      const { student_id, texte } = record;
      return [{ student_id, texte: textOf(texte), version: versionOf('appreciations', student_id, year) }];
    }),
  };
}
