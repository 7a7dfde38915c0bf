/*
 * Plays through the application as a teacher would, in Chromium, and photographs its screens on
 * the way. Each scene gets a server, a backend and a phone page of its own, and all scenes run at
 * the same time. A scene hands a name and the locators to frame to its picture function, which
 * measures the frames, takes the screenshot and stores it as WebP. The measures gather in one map
 * that all scenes share. When every scene has ended, they are written into the catalogue, matched
 * by picture name and by order of appearance.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { chromium, type Browser, type Locator, type Page } from 'playwright-core';
import type { Backend } from '../backend/backend';
import { startServer } from '../backend/server';
import { findChromium } from '../scripts/chromium.mjs';
import type { Level } from '../src/core/levels';
import { acceptConditions, enterProfile } from './enterProfile';
import { keepSchool, sampleSchool } from './sampleSchool';

const folder = 'assets/tutoriels';
const catalogue = 'assets/data/tutoriels.json';
/**
 * Viewport of the phone and divisor of the zones at once: the two must agree, or the frames would
 * lie beside what they mean.
 */
const size = { width: 390, height: 844 };

/**
 * Takes the pictures of the tutorials from the built application, and writes into the catalogue what each step frames:
 * `npm run pictures`, after screens have changed. What a scene no longer finds on a screen is to be put right in the
 * words of the tutorial too.
 */
export default async function takePictures(): Promise<void> {
  await mkdir(folder, { recursive: true });
  const browser = await chromium.launch({ executablePath: findChromium()!, args: ['--no-sandbox'] });
  // Shared by all scenes and read after the last of them has ended.
  const zones: Zones = new Map();
  // A scene that fails rejects the whole run before the catalogue is touched, though pictures that
  // were already taken stay in the folder.
  await Promise.all(
    scenes.map(async (scene) => {
      const { url, backend } = await startServer('dist', 0);
      const page = await newPhone(browser, url);
      // The studio page comes from the browser itself, not from the phone's context, so it has
      // neither the phone's clock nor its storage.
      await scene(page, pictureOf(page, await browser.newPage(), zones), backend);
    }),
  );
  await browser.close();
  await writeZones(zones);
  // Must stay behind the awaited write, since it ends the process at once.
  process.exit(); // the servers would go on
}

/** Of each picture: what the steps that use it frame, in the order of the catalogue. */
type Zones = Map<string, string[]>;
/**
 * A list of locators makes one frame around all of them; separate arguments make separate frames,
 * each meant for a step of its own.
 */
type Frame = Locator | readonly Locator[];
type TakePicture = (name: string, ...frames: Frame[]) => Promise<void>;

async function newPhone(browser: Browser, url: string): Promise<Page> {
  // French texts are what the scenes search for. Reduced motion leaves less to wait for before a
  // picture.
  const context = await browser.newContext({ viewport: size, locale: 'fr-FR', reducedMotion: 'reduce' });
  // Holds for each action and wait that names no timeout; the making of files asks for a minute
  // instead.
  context.setDefaultTimeout(10_000);
  // Set before the page opens, so the application sees this date from its first line on. It is a
  // Tuesday, which the scene of the timetable relies on when it looks for « Mardi ».
  await context.clock.install({ time: '2026-10-06T08:10:00' });
  const page = await context.newPage();
  await page.goto(url);
  await enterProfile(page);
  // The message would otherwise still lie over the first picture.
  await page.getByText('Profil enregistré.').waitFor({ state: 'detached' });
  return page;
}

/** « Mes classes », with a class of 32 pupils and their marks. */
async function openClasses(page: Page, backend: Backend, level: Level = 'CM2'): Promise<Locator> {
  // Takes the first account of this scene's own backend. The default keeps the destructuring from
  // throwing where the map has no entry.
  const [[account] = ['']] = backend.data.accounts.entries();
  // The school goes straight into the backend's data, before the screen that shows it is opened.
  keepSchool(backend.data, account, sampleSchool({ classes: { [level]: 32 } }));
  await button(page, 'Mes classes').click();
  await acceptConditions(page);
  const card = page.getByTestId('bandeau_classe');
  await card.waitFor();
  return card;
}

/**
 * Several elements may match, and Playwright refuses to click on an ambiguous locator, so the last
 * in the document is taken. `exact` counts for strings; a regular expression sets its own bounds,
 * hence the `^` in many calls.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
/**
 * Without `exact`, a part of the tab's name is enough.
 */
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).last();

/**
 * Does without `openClasses`, because its pictures need an account that has no class yet. The
 * pupil's form is filled in but not saved.
 */
async function newTeacher(page: Page, picture: TakePicture): Promise<void> {
  // The picture comes before the click, as it shows what the teacher is to press next.
  await picture('accueil', button(page, 'Rechercher'));
  await button(page, 'Mes classes').click();
  await acceptConditions(page);
  await picture('mes_classes_sans_classe', button(page, 'Ajouter une classe'));
  await button(page, 'Ajouter une classe').click();
  await page.getByRole('radio', { name: 'CE1' }).click();
  await page.getByLabel('Nom de la classe').fill('CE1 A');
  await picture('ajouter_classe', page.getByRole('radiogroup', { name: 'Niveau' }));
  await button(page, 'Ajouter').click();
  await button(page, 'Élèves').click();
  await picture('classe_sans_eleve', button(page, 'Ajouter un élève'));
  await button(page, 'Ajouter un élève').click();
  await page.getByLabel('Nom', { exact: true }).fill('KOUASSI');
  await page.getByLabel('Prénoms', { exact: true }).fill('Aya Grâce');
  // The brackets join both fields into one frame; without them there would be two zones, for two
  // steps.
  await picture('formulaire_eleve', [
    page.getByLabel('Nom', { exact: true }),
    page.getByLabel('Prénoms', { exact: true }),
  ]);
}

async function tools(page: Page, picture: TakePicture): Promise<void> {
  await picture('accueil_outils', button(page, 'Voir tout'));
  await button(page, 'Voir tout').click();
  await picture('outils', page.getByTestId('personnaliser_outils'));
  await page.getByTestId('personnaliser_outils').click();
  const firstTools = [page.getByText("Position 1 sur l'accueil"), page.getByText("Position 2 sur l'accueil")];
  await picture('choix_outils', [page.getByTestId('choix_outil_Emploi du temps'), ...firstTools]);
  // Once from the choice of tools to the list of tools, once more to the home screen, where the
  // dictionary is opened.
  await page.goBack();
  await page.goBack();
  await button(page, 'Dictionnaire').click();
  const search = page.getByTestId('recherche_dictionnaire');
  await search.fill('éco');
  await picture('dictionnaire', search);
  await page.getByText('école', { exact: true }).first().click();
  await picture('dictionnaire_mot', button(page, 'Écouter'), button(page, /favori/i));
}

/**
 * Moves a row of the timetable, because the button back to the official grid is the subject of the
 * last picture.
 */
async function week(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  await openClasses(page, backend);
  await button(page, 'Accueil').click();
  await button(page, 'Emploi du temps').click();
  const add = button(page, 'Ajouter une ligne');
  // A locator that is not visible has no box, so scenes wait for what they frame when a screen may
  // still be loading.
  await add.waitFor();
  await picture('emploi_du_temps', page.getByRole('tablist', { name: 'Jour' }), add);
  // `..` climbs from the heading to its parent, so that the search for « Actions » stays within
  // Tuesday.
  const today = page.getByRole('heading', { name: /^Mardi/ }).locator('..');
  // Counted from zero: the second row of the day.
  await today.getByRole('button', { name: 'Actions' }).nth(1).click();
  await picture('emploi_du_temps_menu', page.getByRole('menu'));
  await page.getByRole('menuitem', { name: 'Descendre' }).click();
  await picture('emploi_du_temps_personnel', button(page, 'Revenir à la grille officielle'));
}

async function classOfPupils(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  const card = await openClasses(page, backend);
  await picture('mes_classes', card);

  await button(page, 'Élèves').click();
  await tab(page, 'Outils').click();
  // Locators are looked up anew at each use, so this one and the next can be made here and still
  // serve after other screens have been visited.
  const marks = button(page, /^Saisie des notes/);
  const results = button(page, /^Résultats des compositions/);
  await picture('classe_outils', marks, results);

  await marks.click();
  const next = page.getByTestId('touche_suivant');
  await next.waitFor();
  const evaluations = page.getByRole('radiogroup', { name: 'Évaluation' });
  await picture('saisie_notes', [evaluations, page.getByRole('radiogroup', { name: 'Mode de saisie' })], next);
  // Three presses write 14,5, as `,5` is a single key.
  for (const key of ['1', '4', ',5']) await page.getByTestId(`touche_${key}`).click();
  await picture('saisie_notes_tapee', [page.getByRole('group', { name: 'Clavier' }), next]);
  await next.click();
  await picture('saisie_notes_effacer', page.getByTestId('effacer_note'));
  await page.goBack();

  await results.click();
  await button(page, 'Exporter').waitFor();
  await picture('resultats', page.locator('dl').last(), button(page, 'Exporter'));
  // No picture here: a PDF is made on the way, and the wait for it may last a minute instead of
  // the usual ten seconds.
  await button(page, 'Exporter').click();
  await button(page, /^PDF/).click();
  await page.getByTestId('generer_avec_signataires').click();
  await page.getByText('Fichier créé').waitFor({ timeout: 60_000 });
  await page.goBack();
  await page.getByRole('list', { name: 'Élèves' }).getByRole('button').first().click();
  await picture('resultats_eleve', button(page, 'Au parent'));
  // Two steps back, from the pupil to the results and from there to the class.
  await page.goBack();
  await page.goBack();

  await tab(page, 'Documents').click();
  const reportCards = button(page, /^Bulletins de la classe/);
  // Measuring does not scroll, and the screenshot covers the viewport alone, so whatever lies
  // further down has to be brought into view first.
  await reportCards.scrollIntoViewIfNeeded();
  await picture('classe_bulletins', reportCards);
  await reportCards.click();
  const twoOnAPage = page.getByTestId('bulletins_par_feuille_2');
  await picture('bulletins_par_feuille', twoOnAPage);
  await twoOnAPage.click();
  const make = page.getByTestId('generer_avec_signataires');
  await picture('signatures', make);
  await make.click();
  await page.getByText('Fichier créé').waitFor({ timeout: 60_000 });
  await page.goBack();
  const list = [/^Télécharger le modèle Excel vierge/, /^Importer depuis Excel/].map((name) => button(page, name));
  // Scrolls to the lower of the two, as both are framed in the same picture.
  await list[1]!.scrollIntoViewIfNeeded();
  await picture('classe_documents', ...list);

  await button(page, /^Mes documents/).click();
  const actions = page.getByRole('button', { name: 'Actions' }).first();
  await actions.waitFor();
  await picture(
    'mes_documents',
    page.getByRole('radiogroup', { name: 'Catégorie' }),
    page.getByText(/30 jours/).first(),
  );
  await actions.click();
  await picture('mes_documents_menu', page.getByRole('menu'));
}

async function callOfTheDay(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  await openClasses(page, backend);
  await button(page, /^Registre d'appel/).click();
  // Matches every cell whose test id begins with `case_`, whatever follows.
  const cells = page.locator('[data-testid^=case_]');
  await cells.first().waitFor();
  const validate = page.getByTestId('valider_appel_barre');
  await picture('appel', cells.nth(2), validate);
  await cells.nth(2).click();
  const morning = page.getByText('Absent le matin', { exact: true });
  await picture('appel_eleve', [morning, page.getByText("Absent l'après-midi", { exact: true })]);
  await morning.click();
  await button(page, 'Enregistrer').click();
  // Needs the absence saved just above: the right click acts on the same cell, which already bears
  // a mark.
  await cells.nth(2).click({ button: 'right' });
  await picture('appel_justifie', cells.nth(2));
  await button(page, 'Bilan des absences').click();
  // Extra time for the summary, on top of the half second that each picture waits; nothing on it
  // is framed that could be waited for.
  await page.waitForTimeout(1000);
  // Without frames the list of zones is empty, and the catalogue keeps what it says about this
  // picture.
  await picture('appel_bilan');
  await page.goBack();
  await page.goBack();

  await button(page, 'Accueil').click();
  await button(page, 'Rechercher').click();
  await page.getByTestId('recherche_champ').fill('no');
  await picture('recherche');
}

async function programme(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  await openClasses(page, backend);
  await button(page, 'Accueil').click();
  await button(page, 'Programme').click();
  const firstWeek = page.getByTestId('semaine_Semaine 01');
  await firstWeek.waitFor();
  await picture('programme', firstWeek);
  const search = page.getByLabel('Rechercher une leçon ou une discipline…');
  await search.fill('semaine 3');
  // A pattern as test id, because the rest of the id depends on the lesson; the first match will
  // do.
  const prepare = page.getByTestId(/^preparer_/).first();
  await prepare.waitFor();
  await picture('programme_recherche', search);
  await prepare.scrollIntoViewIfNeeded();
  await picture('programme_lecon', prepare);
  await page.goBack();

  await button(page, 'Rechercher').click();
  await page.getByTestId('recherche_champ').fill('répartition');
  await button(page, 'Répartition mensuelle').click();
  const month = page.getByTestId('mois');
  await month.waitFor();
  await picture('repartition', [month, page.getByRole('radiogroup', { name: 'Nombre de semaines' })]);
  const columns = [page.getByTestId('colonne_0'), page.getByTestId('colonne_1')];
  // Brings the second column in. If the first is then partly outside, its frame is cut at the edge
  // of the picture.
  await columns[1]!.scrollIntoViewIfNeeded();
  await picture('repartition_semaines', columns);
  const lecture = page.getByTestId('section_lecture');
  await lecture.click();
  await picture('repartition_contenu', lecture, page.getByTestId('bouton_generer_pdf'));
}

async function journal(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  await openClasses(page, backend);
  await button(page, /^Journal de classe/).click();
  const chosenWeek = page.getByTestId('semaine');
  await chosenWeek.waitFor();
  await picture('journal', chosenWeek, page.getByTestId('dates_journal'));
  const monday = page.getByTestId('jour_0');
  await monday.click();
  // The header was just clicked and is therefore in view already, where `scrollIntoViewIfNeeded`
  // would do nothing. Centring it leaves room for the day that opens below.
  await monday.evaluate((header) => header.scrollIntoView({ block: 'center' }));
  await picture('journal_jour', monday, page.getByTestId('bouton_generer_pdf'));
}

async function sheets(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  await openClasses(page, backend);
  // The button's name begins with the step and a colon, such as « Leçon : ». A number picks an
  // option by its place from zero, a text the option that contains it.
  const choose = async (step: string, option: string | number) => {
    await button(page, new RegExp(`^${step} : `)).click();
    const options = page.getByRole('dialog').getByRole('radio');
    await (typeof option === 'number' ? options.nth(option) : options.filter({ hasText: option })).click();
  };
  const select = async (field: string, option: string) => {
    await page.getByLabel(field, { exact: true }).click();
    await page.getByRole('option', { name: option, exact: true }).click();
  };
  await button(page, 'Mes fiches').click();
  // Goes from the list of sheets to a filled form and stops there, so that the caller can take
  // pictures before the sheet is generated.
  const prepare = async (discipline: string) => {
    await button(page, 'Nouvelle fiche').click();
    await choose('Discipline', discipline);
    await choose('Leçon', 1);
    await choose('Séance', 0);
    await select('Durée', '45 min');
    await select('Semaine', 'Semaine 4');
    // The date that the dialog proposes is accepted as it stands.
    await page.getByLabel('Date').click();
    await button(page, 'OK').click();
    await page.getByLabel('N° de fiche').fill('12');
  };
  const sheet = page.getByRole('article');
  const step = (name: string) => button(page, new RegExp(`^${name} : `));
  // The label's parent, so that the frame holds the field as well as its name.
  const field = (label: string) => page.getByText(label, { exact: true }).last().locator('..');

  // A first sheet is made without pictures to get the conditions accepted. The second can then go
  // from the button straight to the sheet, and the list holds more than one.
  await prepare('Histoire');
  await button(page, 'Générer la fiche').click();
  await page.getByLabel("J'ai lu et j'accepte ces conditions.").check();
  await button(page, "J'accepte et je continue").click();
  await sheet.waitFor();
  await page.goBack();
  await page.goBack();

  await prepare('Mathématiques');
  await step('Niveau').scrollIntoViewIfNeeded();
  await picture('preparation', [step('Discipline'), step('Séance')]);
  const generate = button(page, 'Générer la fiche');
  await generate.scrollIntoViewIfNeeded();
  await picture('preparation_en_tete', [field('Durée'), field('N° de fiche')], generate);
  await generate.click();
  await sheet.waitFor();
  await page.getByRole('button', { name: /^Activités-maître · ligne 2 :/ }).click();
  await picture('fiche', page.getByTestId('ligne_choisie_1'));
  await page.getByTestId('action_fermer').click();
  const validate = page.getByTestId('valider_fiche');
  await validate.scrollIntoViewIfNeeded();
  await picture('fiche_bas', validate);
  await page.goBack();
  await page.goBack();

  const menu = button(page, 'Options');
  await menu.waitFor();
  await picture('mes_fiches', page.getByPlaceholder('Rechercher par titre, matière, mot-clé…'));
  await menu.click();
  await picture('mes_fiches_menu', page.getByRole('menu'));
  await page.getByRole('menuitem', { name: 'Sélectionner' }).click();
  await picture('mes_fiches_selection', button(page, 'Supprimer la sélection'));
}

async function subjects(page: Page, picture: TakePicture, backend: Backend): Promise<void> {
  await openClasses(page, backend, 'CE2');
  // Either title opens the texts, so both are allowed.
  await button(page, /^Textes de dictée|^Banque de dictées/).click();
  const text = page.getByTestId(/^dictee_/).first();
  await text.waitFor();
  await picture('textes_dictee', text);
  await text.click();
  await picture('texte_dictee', page.getByTestId('texte_dictee'), page.getByTestId('restaurer_texte'));
  await page.goBack();
  await page.goBack();

  await button(page, /^Proposition de sujets/).click();
  const sections = page.getByTestId(/^rubrique_/);
  await sections.first().waitFor();
  await sections.last().scrollIntoViewIfNeeded();
  // The box around the first and the last section takes in those between them too.
  await picture('sujet', [sections.first(), sections.last()]);
  await sections.first().click();
  // The choice of lessons is made before the counts are shown in the next picture; going back
  // returns to the sections.
  for (const lesson of [0, 1, 2]) await page.getByRole('checkbox').nth(lesson).check();
  await page.goBack();
  const compose = page.getByTestId('generer_sujet');
  const counts = page.getByRole('button', { name: 'Plus', exact: true });
  await counts.last().scrollIntoViewIfNeeded();
  await picture('sujet_rubriques', [counts.first(), counts.last()], compose);
  await compose.click();
  const print = page.getByTestId('imprimer_sujet');
  await print.waitFor();
  await picture('sujet_modifier', print);
}

async function canteen(page: Page, picture: TakePicture): Promise<void> {
  const tile = page.getByTestId('carte_activite_accueil');
  await tile.click();
  await button(page, 'Activité extra-scolaire').click();
  await page.getByRole('checkbox', { name: /^Cantine/ }).check();
  await button(page, 'Enregistrer').click();
  const saved = page.getByText('Profil enregistré.');
  await saved.waitFor();
  // First seen, then gone: waiting for its absence alone could end before the message had
  // appeared.
  await saved.waitFor({ state: 'detached' });
  await picture('accueil_activite', [tile, page.getByTestId('activite_ajout_rapide')]);
  await tile.click();
  await tab(page, 'Réglages').click();
  // Fills the canteen with its example; the day and the rice framed below are found by fixed test
  // ids.
  await page.getByTestId('cantine_exemple').click();
  const add = page.getByTestId('cantine_ajouter_jour');
  await add.scrollIntoViewIfNeeded();
  await picture('cantine_saisie', [page.getByTestId('cantine_t_2026-11-27'), add]);
  await tab(page, 'Stocks').click();
  const rice = [page.getByTestId('cantine_s3_riz_u'), page.getByTestId('cantine_s3_riz_total')];
  await rice[0]!.scrollIntoViewIfNeeded();
  await picture('cantine_stocks', rice);
  await tab(page, 'Résultats').click();
  await picture('cantine_resultats', page.locator('dl').last());
  const close = page.getByTestId('cantine_cloturer');
  await close.scrollIntoViewIfNeeded();
  const formats = [page.getByTestId('cantine_export_docx'), page.getByTestId('cantine_export_pdf')];
  // One frame around both formats, a second one around the closing button.
  await picture('cantine_export', formats, close);
}

async function courses(page: Page, picture: TakePicture): Promise<void> {
  await button(page, 'Rechercher').click();
  await page.getByTestId('recherche_champ').fill('formation');
  await button(page, /^Formation continue/).click();
  const course = page.getByTestId('formation_module_classe-nombreuse');
  await course.waitFor();
  await picture('formation', course);
  await course.click();
  const test = page.getByTestId('formation_passer_test');
  await test.scrollIntoViewIfNeeded();
  await page.mouse.move(0, 0); // no row under it
  await picture('formation_module', page.getByTestId('formation_commencer_lecture'), test);
}

/**
 * They start together, so the order here decides nothing, and no scene may count on what another
 * has done. Picture names must differ between scenes, as the same name would replace both file and
 * zones. Scenes that declare no backend simply ignore the third argument.
 */
const scenes = [
  newTeacher,
  tools,
  week,
  programme,
  sheets,
  subjects,
  journal,
  classOfPupils,
  callOfTheDay,
  canteen,
  courses,
];

/** Small enough for a weak network: `studio` is a page that makes a WebP of each. */
const pictureOf =
  (page: Page, studio: Page, zones: Zones): TakePicture =>
  async (name, ...frames) => {
    // Text drawn in a fallback font would have other widths, and the frames with it. The font set
    // itself is not sent back, hence the `undefined`.
    await page.evaluate(() => document.fonts.ready.then(() => undefined));
    await page.waitForTimeout(500); // what moves has come to rest
    // Measured just before the screenshot, with no scrolling between, so that boxes and picture
    // show the same state. `flat` turns a single locator into a list of one.
    zones.set(name, await Promise.all(frames.map((frame) => zoneAround([frame].flat()))));
    const png = await page.screenshot({ caret: 'hide' });
    // The canvas of another page does the encoding, which leaves the phone's page as it is. The
    // function runs in the browser and sees nothing of this module, so the PNG is passed to it as
    // a data URL.
    const webp = await studio.evaluate(
      async (source) => {
        const picture = await createImageBitmap(await (await fetch(source)).blob());
        const canvas = Object.assign(document.createElement('canvas'), {
          width: picture.width,
          height: picture.height,
        });
        canvas.getContext('2d')!.drawImage(picture, 0, 0);
        return canvas.toDataURL('image/webp', 0.8);
      },
      `data:image/png;base64,${png.toString('base64')}`,
    );
    // What follows the comma of the data URL is the picture in base64.
    await writeFile(`${folder}/${name}.webp`, Buffer.from(webp.split(',')[1]!, 'base64'));
  };

/** The box around all of them, in parts of the picture. */
async function zoneAround(shown: readonly Locator[]): Promise<string> {
  const boxes = await Promise.all(shown.map((locator) => locator.boundingBox()));
  // Locators that are not visible have no box and are left out; at least one must remain for the
  // extremes below. Each box becomes left, top, right, bottom.
  const sides = boxes.flatMap((box) => (box ? [[box.x, box.y, box.x + box.width, box.y + box.height] as const] : []));
  // All four sides are held within the picture, as an element may reach beyond the viewport.
  const left = Math.max(0, Math.min(...sides.map((side) => side[0])));
  const top = Math.max(0, Math.min(...sides.map((side) => side[1])));
  const right = Math.min(size.width, Math.max(...sides.map((side) => side[2])));
  const bottom = Math.min(size.height, Math.max(...sides.map((side) => side[3])));
  // Left, top, width and height as shares of the picture. A box at 39, 422 that is 312 wide and
  // 84.4 high gives `0.1, 0.5, 0.8, 0.1`.
  const parts = [left / size.width, top / size.height, (right - left) / size.width, (bottom - top) / size.height];
  return parts.map((part) => Number(part.toFixed(3))).join(', ');
}

async function writeZones(zones: Zones): Promise<void> {
  const text = await readFile(catalogue, 'utf8');
  // Works on the text rather than on parsed JSON, so the rest of the catalogue keeps its layout.
  // The zone must directly follow the capture, with this very spacing. An old zone is part of the
  // match and gets replaced, so repeated runs do not add a second one.
  const next = text.replace(/"capture": "(\w+)",( "zone": \[[^\]]*\],)?/g, (line, capture: string) => {
    // Each mention of a picture takes the next of its frames: with two frames for
    // `emploi_du_temps`, its first step gets the days and its second the button. This empties the
    // lists, so the map serves for one writing.
    const zone = zones.get(capture)?.shift();
    // Unknown pictures, and mentions beyond the number of frames, keep their line with any zone it
    // had.
    return zone ? `"capture": "${capture}", "zone": [${zone}],` : line;
  });
  await writeFile(catalogue, next);
}
