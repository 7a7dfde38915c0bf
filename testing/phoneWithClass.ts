import type { MarkRecord } from '../backend/data/model';
import { loadSchools } from '../src/data/client/schoolData';
import { keepSchool, sampleSchool } from './sampleSchool';
import { startServices } from './startServices';
import { testBackend } from './testBackend';

/** A phone that knows the pupils of a class, whose year of marks lies at the backend. */
export async function phoneWithClass({ level = 'CM1', pupils = 3, keeps = (_: MarkRecord): boolean => true } = {}) {
  const backend = testBackend();
  const services = startServices(backend);
  const { app } = services;
  await loadSchools(app.api); // makes the phone known to the backend
  const sample = sampleSchool({ classes: { [level]: pupils } });
  const [[account]] = backend.data.accounts.entries() as unknown as [[string]];
  keepSchool(backend.data, account, { ...sample, marks: sample.marks.filter(keeps) });
  await loadSchools(app.api);
  const { classroom_id, school_id, annee_scolaire, nom } = sample.classes[0]!;
  const place = { classId: classroom_id, schoolId: school_id, schoolYear: annee_scolaire };
  return { ...services, backend, place, schoolClass: { ...place, name: nom }, pupils: sample.pupils };
}
