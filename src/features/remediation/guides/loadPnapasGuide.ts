import type { App } from '../../../app';
import { sha256 } from '../../../core/digest';
import { NoConnectionError, RuleError } from '../../../core/errors';
import { isJsonMap, readJsonMap, textOf, type JsonMap } from '../../../data/json';
import type { PnapasGuide } from './guide';

/** A document of the guide is missing or altered on this phone. */
export class GuideError extends RuleError {
  override name = 'GuideError';
}

/** `app.service(remediationGuide)()`: read once, and again after a failure. */
export const remediationGuide = ({ platform }: App): (() => Promise<PnapasGuide>) => {
  let guide: Promise<PnapasGuide> | undefined;
  return () => {
    if (!guide) {
      guide = loadPnapasGuide((name) => platform.readAsset(name));
      guide.catch(() => (guide = undefined));
    }
    return guide;
  };
};

type ReadAsset = (name: string) => Promise<string>;
const folder = 'data/pnapas';
const manifestFile = `${folder}/manifeste.json`;

/** A teacher follows these texts in class: each must be the one that the manifest names, or there is no guide at all. */
export async function loadPnapasGuide(readAsset: ReadAsset): Promise<PnapasGuide> {
  const manifest = readJsonMap(await readAsset(manifestFile).catch(unlessOffline));
  if (!manifest) throw new GuideError('Ressources PNAPAS absentes de cette installation.');
  const digests = new Map(
    (manifest['fichiers'] as readonly JsonMap[]).map(({ chemin, sha256: digest }) => [textOf(chemin), textOf(digest)]),
  );
  const read = (name: string) => readDocument(readAsset, name, digests.get(name));
  const optional = 'activites_imprimables.json';
  const [lecture, mathematiques, soutien, corrections = {}, printableActivities] = await inOrder<JsonMap>([
    read('lecture_ce.json'),
    read('maths_ce.json'),
    read('soutien_cp.json'),
    read('corrections.json'),
    digests.has(optional) ? read(optional) : Promise.resolve({}),
  ]);
  return {
    version: textOf(manifest['version']) ?? '',
    ...{ lecture, mathematiques, soutien, corrections: corrections['corrections'] ?? [], printableActivities },
  } as unknown as PnapasGuide;
}

async function readDocument(readAsset: ReadAsset, name: string, digest: string | undefined): Promise<JsonMap> {
  if (digest === undefined) throw new GuideError(`Ressource PNAPAS inconnue du manifeste : ${name}`);
  const text = await readAsset(`${folder}/${name}`).catch(unlessOffline);
  if (text === undefined) throw new GuideError(`Ressource PNAPAS absente : ${name}`);
  if ((await sha256(text)) !== digest) throw new GuideError(`Ressource PNAPAS altérée : ${name}`);
  const document: unknown = JSON.parse(text);
  if (!isJsonMap(document)) throw new Error(`${name} is not a JSON object`);
  return document;
}

/** A file that is not kept for offline use yet will come: the teacher is told so, and not that it is missing. */
function unlessOffline(failure: unknown): undefined {
  if (failure instanceof NoConnectionError) throw failure;
}

/** They are read together; of several failures, the first document's is told. */
async function inOrder<T>(reading: readonly Promise<T>[]): Promise<T[]> {
  const results = await Promise.allSettled(reading);
  return results.map((result) => {
    if (result.status === 'rejected') throw result.reason;
    return result.value;
  });
}
