import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

/** What works without network, found by the search, as a teacher finds it; each is opened for the first time since the start. */
const tools = [
  ...['Emploi du temps', 'Programme', 'Répartition mensuelle', 'Journal de classe', "Registre d'appel"],
  ...['Études surveillées', 'Textes de dictée', 'Schémas et cartes'],
  ...['Dictionnaire', 'Conjugueur', 'Formation continue', 'Mes documents', 'Mes fiches', 'Préparer une fiche'],
  ...['Espace Directeur', 'Bon à savoir', 'Mon profil'],
];

export default {
  title: 'the slowest of all tools, opened',
  limit: 500,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.waitForTimeout(6000); // what begins behind the first screen has ended
    await page.getByRole('button', { name: 'Rechercher', exact: true }).click();
    await slowDown();
    const times: [string, number][] = [];
    for (const tool of tools) {
      await page.getByTestId('recherche_champ').fill(tool);
      const found = page.getByRole('button', { name: new RegExp(`^${tool}`) }).first();
      const time = await found.evaluate((button: HTMLElement) => {
        const isSeen = (element: Element) => element.checkVisibility({ opacityProperty: true });
        const title = () => [...document.querySelectorAll('h1')].findLast(isSeen);
        const before = title();
        // rings, and pictures that are content
        const isLoading = () =>
          [...document.querySelectorAll('[role=progressbar], img:not([aria-hidden])')].some(
            (one) =>
              !(one instanceof HTMLImageElement && one.complete) &&
              isSeen(one) &&
              one.getBoundingClientRect().top < innerHeight,
          );
        return timeOpening(button, () => title() !== before && !isLoading());
      });
      times.push([tool, time]);
      await page.waitForTimeout(500);
      await page.goBack();
      await page.getByTestId('recherche_champ').waitFor();
    }
    if (process.env['DETAILS']) console.log(times.map(([tool, time]) => `${tool} ${time.toFixed(0)}`).join(' · '));
    return Math.max(...times.map(([, time]) => time));
  },
} satisfies Visit;
