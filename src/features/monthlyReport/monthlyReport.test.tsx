/*
 * Runs the director's monthly report through the whole application, from the list to the editor
 * and back, against a simulated phone and backend. `openReports` makes the first account a
 * director, lets the test prepare the backend, opens the list and hands out short helpers for
 * tapping, typing and reading. The tests act on the screen, move the clock past the pauses, switch
 * the connection or the phone's storage, and compare what is shown with what `held` finds on the
 * backend.
 */
import { fireEvent, waitFor, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { Backend } from '../../../backend/backend';
import { refusing } from '../../../backend/http/trouble';
import { filledReport, writeElsewhere } from '../../../testing/directorWithReports';
import { attachClasses, keepDirection } from '../../../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { directorStatus } from '../direction';
import { monthlyReports } from './store/directorReportStore';

/**
 * Fills in the reason and confirms the new version. Both a correction and keeping one's own text
 * against a finalised report ask for it, so two tests share this.
 */
async function giveReason(screen: Screen, reason: string): Promise<void> {
  fireEvent.change(await screen.findByLabelText('Motif de la correction (obligatoire)'), { target: { value: reason } });
  fireEvent.click(screen.getByText('Créer une nouvelle version'));
}
type Screen = Awaited<ReturnType<typeof startApplication>>['screen'];

async function openReports(prepare: (backend: Backend) => void = () => {}) {
  const backend = testBackend();
  const application = await startApplication(backend);
  const { app, screen } = application;
  const status = app.service(directorStatus);
  // The status is loaded once before the account has a direction and again after `keepDirection`
  // and `prepare`. Only the second answer can be relied on for `directeur`, which is used below
  // without a check.
  await status.load();
  keepDirection(backend.data, firstAccount(backend.data));
  prepare(backend);
  const { data } = (await status.load())!;
  // Loads both routes beforehand, so that opening them later does not add a wait of its own to the
  // tests.
  await Promise.all([routes.monthlyReports, routes.monthlyReport].map((to) => to.load()));
  const store = await app.service(monthlyReports)(data.directeur!);
  void app.navigator.open(routes.monthlyReports, { direction: data.directeur! });
  const tap = async (testId: string) => fireEvent.click(await screen.findByTestId(testId));
  // The first button inside a section is taken for the one that opens it; a button placed before
  // it would break this helper.
  const openSection = async (letter: string) =>
    fireEvent.click(within(await screen.findByTestId(`rm_rubrique_${letter}`)).getAllByRole('button')[0]!);
  const type = (testId: string, value: string) => fireEvent.change(screen.getByTestId(testId), { target: { value } });
  const valueOf = (testId: string) => screen.getByTestId<HTMLInputElement>(testId).value;
  // One pair of bilan and status for each version on the backend, so that a correction shows up as
  // a second pair beside the version it replaces.
  const held = () => backend.data.monthlyReports.all().map(({ contenu, statut }) => [contenu.conclusion.bilan, statut]);
  return { ...application, backend, store, tap, openSection, type, valueOf, held };
}

test('a report is stored while it is written, finalised and corrected', async () => {
  const { screen, phone, tap, openSection, type, valueOf, held } = await openReports((data) =>
    writeElsewhere(data, { ...filledReport(''), personnel: { lignes: [], mouvements: '' } }),
  );
  await tap('rm_ouvrir_courant');
  await openSection('b1');
  // The middle character is the letter O, so this is no number and the totals keep the former
  // value. The next entry proves which one: 12 brings the boys from 120 to 112 and the pupils from
  // 252 to 244, so CP1 stood at 20.
  type('rm_eff_CP1_garcons', '1O2');
  await screen.findByText(/252 élèves · 120 G/); // what stood there stays
  type('rm_eff_CP1_garcons', '12');
  await screen.findByText(/244 élèves · 112 G/);
  await tap('rm_maternelle');
  type('rm_eff_GS_garcons', '17');
  // Switching the nursery levels off and on again must lose nothing: neither the 17 typed for GS
  // before, nor the 13 typed for CP1 while they were off.
  await tap('rm_maternelle'); // a slip
  type('rm_eff_CP1_garcons', '13');
  await tap('rm_maternelle');
  expect([valueOf('rm_eff_GS_garcons'), valueOf('rm_eff_CP1_garcons')]).toEqual(['17', '13']);
  await tap('rm_maternelle');
  await openSection('c');
  type('rm_fonct_jours_fonctionnement', '19');
  fireEvent.focusOut(screen.getByTestId('rm_fonct_jours_fonctionnement'));
  // '1' is a whole number by itself, but here it is only a step towards '19,5'. Leaving the field
  // goes back to 19, the value it had when this entry began, and not to the 1 passed on the way.
  for (const typed of ['1', '19,5']) type('rm_fonct_jours_fonctionnement', typed);
  screen.getByText("« 19,5 » n'est pas un nombre entier.");
  fireEvent.focusOut(screen.getByTestId('rm_fonct_jours_fonctionnement'));
  expect(valueOf('rm_fonct_jours_fonctionnement')).toBe('19');
  await openSection('f');
  // The spaces have to stay in the field, or nobody could type a second word after the first. They
  // are gone from what the backend holds at the end: 'Mois'.
  type('rm_conclusion_bilan', ' Mois ');
  expect(valueOf('rm_conclusion_bilan')).toBe(' Mois ');
  // The report was prepared without any staff line, so this first attempt is refused with a list
  // of what is missing. Adding one person is enough for the second.
  await tap('rm_finaliser');
  await screen.findByText('• Personnel enseignant : au moins une personne');
  fireEvent.click(screen.getByText('Compris'));
  await openSection('b2');
  await tap('rm_personnel_ajouter');
  await screen.findByTestId('rm_ligne_nom');
  type('rm_ligne_nom', 'KONAN Yao');
  await tap('rm_ligne_valider');
  await screen.findByText('1. KONAN Yao');
  // Finalised at once after the last change: nothing of it may come back as a change of the final report.
  await tap('rm_finaliser');
  await tap('rm_confirmer_finaliser');
  await screen.findByText('Rapport finalisé.');
  // As long as the autosave pause: a timer left over from the last change would fire here and
  // disturb the final report.
  await phone.clock.advance(700);
  expect(held()).toEqual([['Mois', 'FINALISE']]);
  expect(screen.getByTestId('rm_conclusion_bilan')).toHaveProperty('disabled', true);
  expect(screen.queryByTitle('Retirer')).toBeNull();

  await tap('rm_corriger');
  await giveReason(screen, 'Bilan');
  await screen.findByText('Version corrigée : Bilan');
  type('rm_conclusion_bilan', 'Corrigé');
  phone.back(); // before the pause is over
  await screen.findByText('octobre 2026 · version 2');
  // The correction keeps the finalised text as a replaced version and adds a draft beside it.
  // 'Corrigé' got there although the editor was left early: leaving stores it, and the list loads
  // again and sends it.
  expect(held()).toEqual([
    ['Mois', 'REMPLACE'],
    ['Corrigé', 'BROUILLON'],
  ]);
});

test('offline the text stays on the phone; a conflict is settled by the director', async () => {
  const { backend, screen, phone, tap, openSection, type, valueOf, held } = await openReports((data) =>
    writeElsewhere(data, filledReport('Ouvert')),
  );
  await tap('rm_ouvrir_courant');
  await openSection('f');
  phone.offline = true;
  type('rm_conclusion_bilan', 'Écrit ici');
  // A full phone makes the autosave fail after its pause. The text is then on the screen alone,
  // until `rm_enregistrer` stores it once there is room again.
  phone.full = true;
  await phone.clock.advance(700);
  await screen.findByText(/^Enregistrement impossible sur cet appareil/);
  phone.full = false;
  await phone.clock.advance(4000); // one message after the other
  await tap('rm_enregistrer');
  await screen.findByText('Enregistré sur cet appareil. Envoi automatique au retour de la connexion.');
  // Finalised elsewhere while the phone is offline, so the text that waits here can no longer be
  // sent without a conflict.
  writeElsewhere(backend, filledReport('Final ailleurs'), 'FINALISE');

  // The list behind the editor sends what waits as soon as there is a connection.
  phone.offline = false;
  await screen.findByTestId('rm_garder_ma_version');
  expect(screen.getByTestId('rm_finaliser').dataset['unavailable']).toBe('true');
  await tap('rm_garder_ma_version');
  await giveReason(screen, 'Bilan');
  // Waits for the pair wherever it stands, since the version finalised elsewhere is on the backend
  // as well.
  await waitFor(() => expect(held()).toContainEqual(['Écrit ici', 'BROUILLON']));
  expect(valueOf('rm_conclusion_bilan')).toBe('Écrit ici');
});

test('where the backend fails, the list shows what was just written', async () => {
  const { backend, screen, phone, tap, openSection, type } = await openReports();
  await tap('rm_ouvrir_courant');
  await openSection('f');
  type('rm_conclusion_bilan', 'Mois calme');
  // Begun and never ended, so the reload on the way back fails too. The list then has only the
  // phone's copy to go by, and 'Reprendre' shows that it counts as begun.
  backend.trouble.begin(refusing(500, 'PANNE', 'Serveur en panne.'), 'GET /directeur/rapport-mensuel');
  phone.back();
  await screen.findByText('Serveur en panne.');
  expect(screen.getByTestId('rm_ouvrir_courant').textContent).toBe('Reprendre');
});

test('versions are printed, also offline, and never another one in their place', async () => {
  const { screen, phone } = await openReports((backend) => writeElsewhere(backend, filledReport('Final'), 'FINALISE'));
  const button = (format: string) => screen.findByTestId(`rm_hist_elsewhere_${format}`);
  fireEvent.click(await button('PDF'));
  await waitFor(() => expect(phone.shared).toHaveLength(1));
  expect(phone.shared[0]).toMatchObject({ text: 'Rapport mensuel du directeur' });
  expect(phone.shared[0]!.files![0]!.name).toMatch(/^Rapport_mensuel_EPP_Cocody_3_2026-10_v1_.*\.pdf$/);
  // The second format is asked for without a connection, so it has to be made from the version
  // that the list already has.
  phone.offline = true;
  fireEvent.click(await button('Word'));
  await waitFor(() => expect(phone.shared).toHaveLength(2));
});

test('a level whose lists lack the sex of a pupil says so, also once the report is begun', async () => {
  const { phone, screen, tap, openSection, type } = await openReports(({ data }) => {
    const sample = sampleSchool({ classes: { CM1: 3 } });
    const [first, ...others] = sample.pupils;
    // Only the first pupil loses the sex, which is why the notice counts one pupil for CM1 A.
    keepSchool(data, 'teacher', { ...sample, pupils: [{ ...first!, sexe: '' }, ...others] });
    attachClasses(data, data.establishments.all()[0]!, 'teacher');
  });
  await tap('rm_ouvrir_courant');
  await screen.findByText(/^CM1 A : 1 élève sans genre/);
  await openSection('f');
  type('rm_conclusion_bilan', 'Mois calme');
  // Lets the text be stored, which begins the report. The hint must still ask for boys and girls
  // to be typed, while the number of pupils repeating the year is worked out as before.
  await phone.clock.advance(700);
  await openSection('b1');
  expect((await screen.findByText(/^Calculé depuis les classes/)).textContent).toMatch(
    /garçons et filles à saisir \(élèves sans genre\), \d redoublant/,
  );
});

test("a report that waits on the phone is sent when the director's space opens, which leads to it", async () => {
  const { app, phone, screen, held, store, tap } = await openReports();
  phone.offline = true;
  // Stored straight through the store, without an editor. Revision 0 fits a month of which the
  // backend has no report yet.
  await store.saveLocalCopy('2026-09', filledReport('Septembre', '2026-09'), 0);
  // The list of reports is left before the connection returns, so it cannot be what sends
  // September; opening the director's space has to do it.
  await app.navigator.backTo('home');
  phone.offline = false;
  void app.navigator.open(routes.directorSpace);
  await waitFor(() => expect(held()).toEqual([['Septembre', 'BROUILLON']]));
  fireEvent.click(await screen.findByRole('tab', { name: 'Documents' }));
  await tap('ouvrir_rapport_mensuel');
  await screen.findByText('septembre 2026 · version 1');
});
