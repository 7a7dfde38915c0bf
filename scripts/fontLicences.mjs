import { readdirSync, readFileSync } from 'node:fs';

const read = (path) => readFileSync(new URL(path, import.meta.url), 'utf8');

/** The licences of the fonts ask to travel with their files. */
export const fontLicences = {
  name: 'font-licences',
  apply: 'build',
  generateBundle() {
    for (const name of readdirSync(new URL('../assets/fonts', import.meta.url)))
      if (name.endsWith('.txt'))
        this.emitFile({
          type: 'asset',
          fileName: `licences/documents/${name}`,
          source: read(`../assets/fonts/${name}`),
        });
    for (const name of Object.keys(JSON.parse(read('../package.json')).devDependencies))
      if (name.startsWith('@fontsource'))
        this.emitFile({
          type: 'asset',
          fileName: `licences/${name.split('/')[1]}.txt`,
          source: read(`../node_modules/${name}/LICENSE`),
        });
  },
};
