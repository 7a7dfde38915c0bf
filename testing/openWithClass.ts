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

/** From a screen that has found no pupils, and back to it. */
export async function addFirstPupil({ phone, screen, tap, type }: Awaited<ReturnType<typeof openWithClass>>) {
  await tap('Ajouter des élèves');
  await tap('Ajouter un élève');
  await type('Nom', 'YAO');
  await type('Prénoms', 'Koffi');
  await tap('Ajouter');
  await screen.findByText('Élève ajouté : YAO Koffi.');
  phone.back();
}
