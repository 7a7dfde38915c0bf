/*
 * Serves the dictionary to the build as virtual modules made from one JSON file.
 * `virtual:dictionary` gives the sorted words, a letter for the nature of each and one lazy import
 * per part; `virtual:dictionary/2` gives the entries of that part. Both sort alike, so a word's
 * place tells its part.
 */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const file = fileURLToPath(new URL('../assets/data/dictionnaire_5000.json', import.meta.url));
const name = 'virtual:dictionary';
const entriesInPart = 400;

/**
 * The dictionary as a slow phone can open it: its words in one small module, what it says of them in parts that are read
 * when somebody looks one up.
 */
export const dictionaryParts = {
  name: 'dictionary-parts',
  resolveId: (id) => (id.startsWith(name) ? `\0${id}` : undefined),
  load(id) {
    if (!id.startsWith(`\0${name}`)) return;
    this.addWatchFile(file);
    const { compare } = new Intl.Collator('fr');
    const entries = Object.entries(JSON.parse(readFileSync(file, 'utf8'))).sort(([a], [b]) => compare(a, b));
    // The part arrives as text, so '0' still counts as given; part 2 holds the places 800 to 1199.
    const part = id.split('/')[1];
    if (part) {
      const first = Number(part) * entriesInPart;
      return `export default ${JSON.stringify(Object.fromEntries(entries.slice(first, first + entriesInPart)))}`;
    }
    const natureOf = ({ nature = '', genre }) => (genre ? `${nature}, ${genre}` : nature).toLowerCase();
    const natures = [...new Set(entries.map(([, entry]) => natureOf(entry)))];
    // One letter per word, in the order of the words: the third nature found is written C.
    const letters = entries.map(([, entry]) => String.fromCharCode(65 + natures.indexOf(natureOf(entry))));
    const parts = Array.from(
      { length: Math.ceil(entries.length / entriesInPart) },
      (_, place) => `() => import('${name}/${place}')`,
    );
    return [
      `export const words = ${JSON.stringify(entries.map(([word]) => word).join('\n'))};`,
      `export const natures = ${JSON.stringify(natures)};`,
      `export const natureOfWords = '${letters.join('')}';`,
      `export const entriesInPart = ${entriesInPart};`,
      `export const parts = [${parts.join(',')}];`,
    ].join('\n');
  },
};
