import { dequal } from 'dequal/lite';
import { mapIn, type JsonMap } from '../json';
import { joinSheets } from './joinSheets';

/** A kind of record. What is `ajout` is history: it never changes, a correction is a new record that names it. */
interface RecordKind {
  readonly nature: 'document' | 'ajout';
  /** Always about one pupil. */
  readonly ofPupil?: true;
}
const document: RecordKind = { nature: 'document' };
const pupilHistory: RecordKind = { nature: 'ajout', ofPupil: true };

/** A module that keeps its own records and synchronises them apart from the schools, classes and marks. */
export interface RecordModule {
  /** How the backend's paths name it. */
  readonly path: 'remediation' | 'maternelle';
  readonly filePrefix: string;
  readonly idPrefix: string;
  readonly kinds: Readonly<Record<string, RecordKind>>;
  /** How its backend expects a change that the teacher insists on. */
  readonly insistsAs?: 'modifier';
  /** What the application has placed by itself: where another phone has changed it too, nobody is asked to decide. */
  readonly givesWay?: (type: string, donnees: JsonMap) => boolean;
  /** What a teacher wrote by hand in what the application may withdraw by itself: it stays, whichever phone was first. */
  readonly isWritten?: (type: string, donnees: JsonMap) => boolean;
  /** What two phones wrote in one record, where both can hold. */
  readonly join?: (type: string, here: JsonMap, there: JsonMap) => JsonMap | undefined;
  /** In the sentences about its synchronisation. */
  readonly name: string;
  readonly refused: string;
  readonly notDownloaded: string;
}

export const remediation: RecordModule = {
  path: 'remediation',
  filePrefix: 'pnapas_',
  idPrefix: 'PN',
  kinds: {
    config_classe: document,
    observation_cp: pupilHistory,
    evaluation_aser: pupilHistory,
    groupe: document,
    affectation: pupilHistory,
    seance: document,
    fiche: document,
    observation_progression: pupilHistory,
    bilan: document,
  },
  givesWay: (type, { source, statut, fiche_id, plan }) =>
    type === 'seance' && mapIn(source)['type'] === 'bibliotheque' && statut === 'prevue' && !fiche_id && !plan,
  isWritten: (type, { modifications }) => type === 'fiche' && Object.keys(mapIn(modifications)).length > 0,
  join: (type, here, there) => (type === 'config_classe' ? joinObjectives : joinSheets)(here, there),
  name: 'PNAPAS',
  refused: 'Synchronisation PNAPAS refusee',
  notDownloaded: "Vos fiches PNAPAS n'ont pas pu être récupérées sur le serveur. Réessayez plus tard.",
};

/** The objectives of different weeks and groups; nothing where anything else differs. */
function joinObjectives(
  { plans_session: own, ...here }: JsonMap,
  { plans_session: others, ...there }: JsonMap,
): JsonMap | undefined {
  const joined: Record<string, JsonMap> = {};
  for (const week of Object.keys({ ...mapIn(others), ...mapIn(own) })) {
    const [ofOwn, ofOthers] = [mapIn(mapIn(own)[week]), mapIn(mapIn(others)[week])];
    if (Object.keys(ofOwn).some((group) => Object.hasOwn(ofOthers, group) && !dequal(ofOwn[group], ofOthers[group])))
      return undefined;
    joined[week] = { ...ofOthers, ...ofOwn };
  }
  return dequal(here, there) ? { ...here, plans_session: joined } : undefined;
}

export const kindergarten: RecordModule = {
  path: 'maternelle',
  filePrefix: 'maternelle_',
  idPrefix: 'MT',
  kinds: { observation: pupilHistory, fiche: document, planification: document, journal: document, bilan: document },
  insistsAs: 'modifier',
  join: (_, here, there) => joinSheets(here, there),
  name: 'de la maternelle',
  refused: 'Synchronisation maternelle refusee',
  notDownloaded: "Vos fiches de maternelle n'ont pas pu être récupérées sur le serveur. Réessayez plus tard.",
};
