import { classHub } from '../src/features/schools';
import type { Level } from '../src/core/levels';
import { keepSchool, sampleSchool } from './sampleSchool';
import { startApplication } from './startApplication';
import { testBackend } from './testBackend';

/** An application whose active class has so many pupils, on « Mes classes ». */
export async function openWithClass({ level = 'CM1' as Level, pupils = 3 } = {}) {
  const backend = testBackend();
  const application = await startApplication(backend);
  await application.screen.findByText(/^Aucune école enregistrée/);
  const sample = sampleSchool({ classes: { [level]: pupils } });
  keepSchool(backend.data, [...backend.data.accounts.entries()][0]![0], sample);
  await application.app.service(classHub).load();
  return { ...application, backend, sample };
}
