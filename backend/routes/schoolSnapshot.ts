/*
 * Answers one school with its active classes and their active pupils nested inside. The versions
 * stand apart in `_versions`, under the id of each record, so the records keep their plain form.
 */
import * as v from 'valibot';
import type { Pupil } from '../data/model';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { deviceId } from '../http/shapes';
import { ownSchool } from './schools';

export const schoolSnapshotRoutes = [
  account('GET /schools/:school', { query: { device_id: v.optional(deviceId) } }, (call) => ({
    ecole: snapshot(call, call.params.school),
  })),
];

/** A school with all that is in use there, and the versions that the phone's next changes expect. */
function snapshot(work: Work, id: string) {
  const school = ownSchool(work, id);
  // `ownSchool` finds an archived school too, so it is turned away here, in the same words as an
  // unknown one.
  if (!school.record.active)
    throw new Refusal('Cette école est introuvable : elle a peut-être été supprimée.', 'ECOLE_INCONNUE');
  const classes = work.data.classes.where(({ record }) => record.school_id === id && record.active);
  // Each active class starts with an empty list: one without pupils still answers [], and a pupil
  // whose class is not in the map is skipped by `?.` below.
  const pupils = new Map<string, Pupil[]>(classes.map(({ record }) => [record.classroom_id, []]));
  for (const pupil of work.data.pupils.all())
    if (pupil.record.active) pupils.get(pupil.record.classroom_id)?.push(pupil);
  return {
    ...school.record,
    classes: classes.map(({ record }) => ({
      ...record,
      eleves: pupils.get(record.classroom_id)!.map((pupil) => pupil.record),
    })),
    _versions: {
      ecole: school.version,
      classes: Object.fromEntries(classes.map(({ record, version }) => [record.classroom_id, version])),
      eleves: Object.fromEntries(
        [...pupils.values()].flat().map(({ record, version }) => [record.student_id, version]),
      ),
    },
    _snapshot_complet: true,
  };
}
