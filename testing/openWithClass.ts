import { classHub } from '../src/features/schools';
import type { Level } from '../src/core/levels';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { startApplication } from './startApplication';
import { testBackend } from './testBackend';

/** An application whose active class has so many pupils, on « Mes classes »; `classes` gives its teacher several. */
export async function openWithClass({
  level = 'CM1' as Level,
  pupils = 3,
  classes = { [level]: pupils } as Partial<Record<Level, number>>,
} = {}) {
  const backend = testBackend();
  const application = await startApplication(backend);
  await application.screen.findByText(/^Aucune école enregistrée/);
  const sample = sampleSchool({ classes });
  keepSchool(backend.data, firstAccount(backend.data), sample);
  await application.app.service(classHub).load();
  return { ...application, backend, sample };
}
