// Writes assets/data/pnapas/manifeste.json after a change to the guides: node scripts/guideManifest.mjs
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';

const edition = '2026.1';
const files = ['lecture_ce.json', 'maths_ce.json', 'soutien_cp.json', 'corrections.json', 'activites_imprimables.json'];

const place = (name) => new URL(`../assets/data/pnapas/${name}`, import.meta.url);
const sha256 = (data) => createHash('sha256').update(data).digest('hex');

const fichiers = files.map((chemin) => {
  const bytes = readFileSync(place(chemin));
  JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes)); // refuse what the application would refuse
  return { chemin, sha256: sha256(bytes) };
});
// Records keep this text: the same content always gives the same version.
const version = `${edition}-${sha256(fichiers.map((file) => file.sha256).join('')).slice(0, 8)}`;

writeFileSync(place('manifeste.json'), `${JSON.stringify({ version, fichiers }, null, 2)}\n`);
console.log(version);
