/*
 * The canteen screen is driven here inside the whole started application, on a test backend.
 * Stored JSON goes in through the phone's preferences, fields and buttons are worked by test id,
 * role or label, and the outcome is read from the screen, the stored report or what the test phone
 * recorded. Steps within a test build on each other, so moving one changes what the later ones
 * find.
 */
import { fireEvent, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { startApplication } from '../../../../testing/startApplication';
import { testBackend } from '../../../../testing/testBackend';
import { routes } from '../../../routes';
import { canteenReportFromJson, canteenReportToJson } from '../report/storedReport';
import { exampleCanteenReport } from '../report/exampleReport';

const key = 'cantine_rapport_v1';

/** The canteen on Monday 5 October 2026. */
async function openCanteen(stored?: string) {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  // The text must be in place before the route opens, since the screen is meant to start from it.
  if (stored !== undefined) await phone.preferences.setText(key, stored);
  void app.navigator.open(routes.canteen);
  // Waiting for the first tab's section tells that the screen is drawn; the promise of the
  // navigation itself is left alone.
  await screen.findByTestId('cantine_section_0');
  return {
    app,
    phone,
    screen,
    field: (name: string) => screen.getByTestId<HTMLInputElement>(`cantine_${name}`),
    type: (name: string, value: string) =>
      fireEvent.change(screen.getByTestId(`cantine_${name}`), { target: { value } }),
    tap: (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name })),
    tab: (name: string) => fireEvent.click(screen.getByRole('tab', { name })),
    // Reads the saved text back through the report's own parser, so these expectations cover
    // storing and loading and not just what is on display.
    kept: () => canteenReportFromJson(JSON.parse(phone.preferences.getText(key) ?? 'null'))!,
  };
}
/**
 * Kept as text so that a test can alter it by plain replacement before storing it.
 */
const example = JSON.stringify(canteenReportToJson(exampleCanteenReport()));

test('diners and deliveries are typed, counted and kept', async () => {
  // The stored text is cut off in the middle of its JSON. The screen has to start all the same,
  // and the unreadable text is expected further down, unchanged, under the key with _illisible
  // added.
  const { screen, phone, type, field, tab, tap, kept } = await openCanteen('{"mois":');
  expect(screen.getAllByText('Cantine fermée · x')).toHaveLength(13);
  type('t_2026-10-05', '190');
  await screen.findByText("Somme versée à l'IEP :", { exact: false });
  // 190 diners give 1 900 F, which is 10 F a meal.
  expect(screen.getByTestId('cantine_somme_lettres').textContent).toMatch(
    /1\u00a0900\u00a0F, soit mille neuf cents francs CFA\.$/,
  );
  expect(kept().months['2026-10']!.jours[2]).toEqual({ date: '2026-10-05', t: 190 });
  expect(phone.preferences.getText(`${key}_illisible`)).toBe('{"mois":');
  // A typed zero stays visible in its field, yet the day counts as closed again, so the number of
  // closed days returns to 13.
  type('t_2026-10-05', '0');
  expect(field('t_2026-10-05').value).toBe('0');
  expect(screen.getAllByText('Cantine fermée · x')).toHaveLength(13);
  tap('Ajouter un jour');
  screen.getByRole('button', { name: 'mer. 07/10' });

  tab('Stocks');
  screen.getByText('Tableau 2 · Stock au 30/09/26');
  // A number half typed must survive the redraw, or the decimals could never be added after the
  // comma.
  type('s3_riz_u', '6,');
  expect(field('s3_riz_u').value).toBe('6,');
  type('s3_riz_u', '6,25');
  type('s3_riz_emb', ' Sac ');
  type('s3_riz_total', '100');
  // 100 kg at 6,25 kg each make 16 packages.
  screen.getByText('16 colis');
  expect(kept().months['2026-10']!.s3.riz).toEqual({ u: 6.25, emb: 'Sac', total: 100 });

  // With a unit of 0.125 kg the point in the total is a decimal sign, so 5.625 stays 5.625. Rice
  // has a unit of 6,25 kg, so there the point in 1.500 separates thousands and the total is 1500.
  type('s3_poisson_u', '0.125');
  type('s3_poisson_total', '5.625');
  type('s3_riz_total', '1.500');
  expect([kept().months['2026-10']!.s3.poisson.total, kept().months['2026-10']!.s3.riz.total]).toEqual([5.625, 1500]);

  tab('Réglages');
  // The space at the end is typed on the way to the full name; the stored header must end up with
  // both words.
  type('ecole', 'EPP ');
  type('ecole', 'EPP Adzopé');
  // The zero comes first and the unreadable text after it. The stored ration is nevertheless
  // expected at 0.15, and leaving the field writes 0,15 back in place of the bad text.
  for (const typed of ['0', '0,,15']) type('ration_riz', typed);
  screen.getByText("« 0,,15 » n'est pas un nombre.");
  expect(kept().parameters.riz).toBe(0.15);
  fireEvent.focusOut(field('ration_riz'));
  expect(field('ration_riz').value).toBe('0,15');
  // An emptied price stays blank while it is being typed and turns into 0 when the field is left.
  type('prix', '');
  expect(field('prix').value).toBe('');
  fireEvent.focusOut(field('prix'));
  expect(field('prix').value).toBe('0');
  // No bean days and no fish days make a cycle of length 0, which has no position to choose.
  type('cyc_h', '0');
  type('cyc_p', '0');
  expect(screen.getByRole('combobox', { name: /^Position/ })).toMatchObject({ disabled: true, textContent: '—' });
  expect(kept()).toMatchObject({ header: { ecole: 'EPP Adzopé' }, parameters: { prix: 0, cycH: 0 } });

  // From here on saving fails. The message must appear, and the typed name must stay in the field.
  phone.full = true;
  type('ecole', 'EPP 2');
  await screen.findByText('Enregistrement impossible. Réessayez.');
  expect(field('ecole').value).toBe('EPP 2');
});

test('a month is closed at the second tap within five seconds, and stays open to corrections', async () => {
  // Without the example flag the month can be typed in and closed; an example has its entry tabs
  // disabled and no closing section.
  const own = example.replace('octobre', 'septembre').replace(',"exemple":true', '');
  const { screen, phone, type, tap, tab, field } = await openCanteen(own);
  // So many diners use up more rice than there is, and the figure itself draws a warning too.
  type('t_2026-11-03', '9000');
  tab('Résultats');
  screen.getByText(/^Stock insuffisant pour Riz/);
  screen.getByText(/^9 000 rationnaires le 03\/11/);
  tap('Clôturer et ouvrir décembre');
  // One millisecond past the five seconds, the first tap no longer counts and the button must
  // carry its first wording again. The tap that follows starts a new confirmation.
  await phone.clock.advance(5001);
  tap(
    await screen
      .findByRole('button', { name: 'Clôturer et ouvrir décembre' })
      .then(() => 'Clôturer et ouvrir décembre'),
  );
  tap('Confirmer : clôturer et ouvrir décembre'); // a double tap closes nothing
  expect(screen.queryByText('DÉCEMBRE 2026')).toBeNull();
  // Half a second later the confirming tap is no longer taken for part of a double tap.
  await phone.clock.advance(500);
  tap('Confirmer : clôturer et ouvrir décembre');
  await screen.findByText(/^Décembre est ouvert/);
  screen.getByText('DÉCEMBRE 2026');
  tab('Stocks');
  // a shortage stays one while its figures are corrected
  expect(field('s2_riz_total').value).toBe('-808,5');
  type('s2_riz_total', '-808');
  expect(field('s2_riz_total').value).toBe('-808');
  // Text that is no number brings up a message; it belongs to December's field and must be gone
  // once November is shown.
  type('s2_sel_total', 'environ 3');
  screen.getByText(/environ 3/);

  fireEvent.click(screen.getByTestId('cantine_selecteur_mois'));
  fireEvent.click(await screen.findByTestId('cantine_mois_2026-11'));
  await screen.findByText('clôturé');
  expect(screen.queryByText(/environ 3/), 'typed in the other month').toBeNull();
  tab('Résultats');
  tap('Ouvrir décembre');
  screen.getByText('DÉCEMBRE 2026');
  screen.getByText('Clôture du mois');
});

test('the screen opens at the month of today rather than at one that is closed or begun too early', async () => {
  // Each call starts a new application, so the cases do not see one another's stored report.
  const shown = async (stored: object) => {
    const { screen } = await openCanteen(JSON.stringify(stored));
    return screen.getByTestId('cantine_selecteur_mois').textContent;
  };
  const months = { '2026-09': { clos: true }, '2026-10': {}, '2026-11': {} };
  // September is closed, so the month of today takes its place.
  expect(await shown({ mois: months, courant: '2026-09' })).toBe('OCTOBRE 2026');
  // November has not begun on 5 October, so it gives way as well.
  expect(await shown({ mois: months, courant: '2026-11' })).toBe('OCTOBRE 2026');
  // The same September left open is kept, as its figures may still be on their way.
  expect(await shown({ mois: { ...months, '2026-09': {} }, courant: '2026-09' }), 'typed late').toBe('SEPTEMBRE 2026');
});

test('what a month lacks because the one before is open is said beside its results, and leads there', async () => {
  const served = (date: string) => ({ jours: [{ date, t: 100 }] });
  // October is current while September, which has diners too, was never closed, so no final stock
  // has been passed on.
  const months = { '2026-09': served('2026-09-28'), '2026-10': served('2026-10-05') };
  const { screen, tab, tap } = await openCanteen(JSON.stringify({ mois: months, courant: '2026-10' }));
  tab('Résultats');
  screen.getByText(/^Le Tableau 2 attend le stock de fin de septembre/);
  tap('Ouvrir septembre');
  expect(screen.getByTestId('cantine_cloturer').textContent).toBe('Clôturer et ouvrir octobre');
});

test('the example is only read, and the month of today can be begun in spite of it', async () => {
  const { screen, phone, field, type, tap, tab, kept } = await openCanteen(example);
  // Moves today into the month that the example occupies, the case in which a user needs that
  // month for real figures.
  phone.clock.today = () => '2026-11-03';
  expect(field('t_2026-11-03').closest('fieldset')!.disabled).toBe(true);
  // The event is fired in spite of the disabled fieldset; the stored figure must still be the
  // example's 190.
  type('t_2026-11-03', '148');
  tab('Stocks');
  expect(field('s3_riz_total').closest('fieldset')!.disabled).toBe(true);
  expect(kept().months['2026-11']!.jours[1]!.t).toBe(190);
  tap('Commencer novembre');
  tab('Saisie');
  // The empty field shows that the new month has replaced the example, and only then is a figure
  // typed.
  await expect.poll(() => field('t_2026-11-03').value).toBe('');
  type('t_2026-11-03', '148');
  expect(kept().months['2026-11']).toMatchObject({ s3: { riz: { total: null } } });
  expect(screen.queryByText(/^Ceci est un exemple/)).toBeNull();
});

test('the report is exported once however often it is asked for, printed, sent and copied', async () => {
  const { app, screen, phone, tab, tap } = await openCanteen(example);
  tab('Résultats');
  tap('Excel');
  // While one file is being made the other exports are disabled, so a second tap cannot start
  // another.
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Word' }).disabled).toBe(true);
  screen.getByText('Préparation du fichier…');
  const sheet = within(await screen.findByRole('dialog', { name: 'Fichier créé' }));
  expect(phone.downloaded).toHaveLength(1);
  expect(phone.downloaded[0]).toMatch(/Rapport_Stocks_2026-11.*\.xlsx$/);
  fireEvent.click(sheet.getByText('Partager'));
  await expect.poll(() => phone.shared.length).toBe(1);

  // The buttons must be enabled again first, since a tap on a disabled one does nothing.
  await expect
    .poll(() => screen.getByRole<HTMLButtonElement>('button', { name: 'Imprimer le PDF' }).disabled)
    .toBe(false);
  tap('Imprimer le PDF');
  await expect.poll(() => phone.printed).toEqual(['Rapport_Stocks_2026-11']);
  tap('WhatsApp');
  const [link] = phone.openedLinks;
  const summary = new URL(link!).searchParams.get('text')!;
  // The figures agree with each other: 2 280 meals at 10 F are 22 800 F, and at 0,15 kg of rice
  // each they are 342 kg, or 6,84 bags of 50 kg.
  expect(summary.split('\n').slice(0, 8)).toEqual([
    'RAPPORT MENSUEL SUR LES STOCKS DE VIVRES — NOVEMBRE 2026',
    'Source : GVT',
    'Jours école : 17 · Jours cantine : 12',
    'Repas servis : 2\u00a0280 · Total fonds : 22\u00a0800 F',
    "Somme versée à l'IEP : 22\u00a0800 F (vingt-deux mille huit cents francs CFA)",
    '',
    'CONSOMMATION',
    '- Riz : 342 kg (6,84 Sac)',
  ]);
  tap('Copier');
  await screen.findByText('Résumé copié.');
  await phone.clock.advance(4000);
  expect(phone.copied).toEqual([summary]);

  // With links refusing to open, the same summary has to go out through the phone's sharing
  // instead.
  phone.opens = false;
  tap('WhatsApp');
  await expect.poll(() => phone.shared.at(-1)).toEqual({ text: summary });
  tap('Imprimer le PDF');
  await screen.findByText(/^Impression impossible sur cet appareil/);
  await expect.poll(() => screen.queryByText('Préparation du fichier…')).toBeNull();

  // left before the file is ready: nothing is kept or shown
  const making = vi.spyOn(app.documents, 'build');
  tap('PDF');
  await app.navigator.back();
  // Waits for the abandoned build to finish, so that a late download would have had its chance
  // before the count is checked.
  await making.mock.results[0]!.value;
  making.mockRestore();
  expect(phone.downloaded).toHaveLength(1);
});
