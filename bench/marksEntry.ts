import { createRoot } from 'react-dom/client';
import { appView } from '../src/app';
import { evaluationNamesForLevel } from '../src/core/evaluations';
import { dataConsent } from '../src/features/conditions';
import { routes } from '../src/routes';
import '../src/ui/theme.css';
import { fillWithPupils, saveMarks, school, startServices, year } from './filledPhone';

export const entered = { schoolId: school, classId: 'CLS-0', schoolYear: year };

/** The entry screen of a class of 70 with a year of marks, whose first composition has none yet. */
export async function openMarksEntry() {
  const { app, store } = await startServices();
  await fillWithPupils(store);
  await saveMarks(store, 0, evaluationNamesForLevel('CM2').slice(1));
  await app.service(dataConsent).recordDataConsent();
  createRoot(document.body.appendChild(document.createElement('div'))).render(appView(app, () => null));
  const schoolClass = { ...entered, name: 'CM2 0', level: 'CM2', schoolName: 'EPP Bouaké' } as const;
  void app.navigator.open(routes.marksEntry, { schoolClass, evaluation: 'Composition 1' });
  await until(() => element('e0'));
  return app;
}

const element = (testId: string) => document.querySelector(`[data-testid="${testId}"]`);

export const tap = (testId: string): void => {
  element(testId)!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
};

export async function until(done: () => unknown): Promise<void> {
  while (!done()) await new Promise((resolve) => setTimeout(resolve, 1));
}

/** Ends once what has just changed is on the screen. */
export const painted = (): Promise<void> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      port1.addEventListener('message', () => resolve());
      port1.start();
      port2.postMessage(null);
    });
  });
