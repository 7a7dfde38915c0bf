import { apiPath } from '../../../api/apiPath';
import type { App } from '../../../app';
import { sha256 } from '../../../core/digest';
import { isJsonMap, mapIn, readJsonMap } from '../../../data/json';
import { receivedDocuments } from '../../programme';
import { KindergartenReferential, type ProgrammeDocuments } from './programme';

/** Under which the phone keeps a programme that the backend published since this version was built. */
const key = 'maternelle_catalogue';
const folder = 'data/maternelle';

/** The programme of the kindergarten: `app.service(kindergartenProgramme)`. */
export const kindergartenProgramme = (app: App) => {
  const received = app.service(receivedDocuments);
  let reading: Promise<KindergartenReferential> | undefined;

  const readReceived = async (): Promise<ProgrammeDocuments | undefined> => {
    const bytes = await received.read(key);
    const catalogue = bytes && readCatalogue(bytes);
    if (bytes && !catalogue) await received.forget(key); // the next refresh brings it again
    return catalogue;
  };
  const readBuiltIn = async (): Promise<ProgrammeDocuments> => {
    const read = async (name: string): Promise<unknown> =>
      JSON.parse(await app.platform.readAsset(`${folder}/${name}.json`));
    const [referentiel, propositions] = await Promise.all([
      read('referentiel'),
      // the programme serves without the sheets that are proposed for it
      read('propositions_catalogue').catch(() => ({})),
    ]);
    if (!isJsonMap(referentiel)) throw new TypeError(`${folder}/referentiel.json is not an object`);
    return { referentiel, propositions: mapIn(propositions) };
  };
  const load = async () =>
    new KindergartenReferential((await readReceived().catch(() => undefined)) ?? (await readBuiltIn()));

  return {
    /** Read once for all who ask, until a new one comes. */
    read(): Promise<KindergartenReferential> {
      if (!reading) {
        const begun = load();
        reading = begun;
        begun.catch(() => {
          if (reading === begun) reading = undefined;
        });
      }
      return reading;
    },

    /** Fetches a programme that is newer than the phone's: true where one came, and `read` then gives it. Never fails. */
    async refresh(): Promise<boolean> {
      try {
        const known = await received.version(key);
        const path = '/maternelle/catalogue' + (known ? apiPath`?version=${known}` : '');
        const { status, headers, bytes } = await app.openRequests.sendForBytes('GET', path);
        if (status !== 200 || !readCatalogue(bytes)) return false;
        await received.keep(key, bytes, headers.get('x-version') ?? (await versionOf(bytes)));
        reading = undefined;
        return true;
      } catch {
        return false; // what the phone has serves on
      }
    },
  };
};

/** Nothing where the text is cut, or is no programme. */
function readCatalogue(bytes: Uint8Array): ProgrammeDocuments | undefined {
  const catalogue = readJsonMap(new TextDecoder().decode(bytes));
  const { referentiel, propositions } = catalogue ?? {};
  const complete =
    isJsonMap(referentiel) &&
    Array.isArray(referentiel['bases']) &&
    isJsonMap(propositions) &&
    Array.isArray(propositions['fiches']);
  return complete ? (catalogue as unknown as ProgrammeDocuments) : undefined;
}

const versionOf = async (bytes: Uint8Array): Promise<string> =>
  (await sha256(new TextDecoder().decode(bytes).replaceAll('\r\n', '\n'))).slice(0, 16);
