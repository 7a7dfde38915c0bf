/*
 * Starts an application without screens against an in-memory backend, places one generated class
 * in the backend and loads it onto the phone. The result holds the running services beside the
 * class seen in two ways: `place` has the identifiers and year alone, `schoolClass` adds the names
 * and level.
 */
import type { MarkRecord } from '../backend/data/model';
import type { ActiveClass } from '../src/core/activeClass';
import type { Level } from '../src/core/levels';
import { loadSchools } from '../src/data/client/schoolData';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { startServices } from './startServices';
import { testBackend } from './testBackend';

/** A phone that knows the pupils of a class, whose year of marks lies at the backend. */
export async function phoneWithClass({
  level = 'CM1' as Level,
  pupils = 3,
  keeps = undefined as ((mark: MarkRecord) => boolean) | undefined,
} = {}) {
  const backend = testBackend();
  const services = startServices(backend);
  const { app } = services;
  await loadSchools(app.api); // makes the phone known to the backend
  const sample = sampleSchool({ classes: { [level]: pupils } });
  // `firstAccount` needs the account that the load above created. The filter `keeps` thins the
  // marks only, never the pupils.
  keepSchool(backend.data, firstAccount(backend.data), {
    ...sample,
    marks: keeps ? sample.marks.filter(keeps) : sample.marks,
  });
  // Loading again brings down the school that was put into the backend after the first load.
  await loadSchools(app.api);
  const { classroom_id, school_id, annee_scolaire, nom } = sample.classes[0]!;
  const place = { classId: classroom_id, schoolId: school_id, schoolYear: annee_scolaire };
  const schoolClass: ActiveClass = { ...place, name: nom, level, schoolName: sample.school.nom };
  return { ...services, backend, place, schoolClass, pupils: sample.pupils };
}
