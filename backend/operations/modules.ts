import * as v from 'valibot';
import { remark, text, written } from '../http/shapes';

interface RecordType {
  /** Always about one pupil. */
  readonly ofPupil?: boolean;
  readonly donnees?: v.GenericSchema;
}

const isFilled = v.check((value: string) => value.trim() !== '', 'blank');
const filled = v.pipe(text, isFilled);
/** A kindergarten pupil is followed without marks or ranks: no other key is allowed. */
const observation = v.strictObject({
  niveau: v.picklist(['PS', 'MS', 'GS']),
  discipline: filled,
  date: v.pipe(text, v.isoDate()),
  critere: v.pipe(written('critere'), isFilled),
  contexte: filled,
  fait_observe: v.nullish(written('fait_observe')),
  aide: v.nullish(remark),
  appreciation: v.picklist(['acquis', 'en_cours', 'non_acquis', 'non_observe']),
});

/** The modules whose records are synchronised apart from the main store, with the types that the backend takes. */
export const modules = {
  remediation: {
    config_classe: {},
    observation_cp: { ofPupil: true },
    evaluation_aser: { ofPupil: true },
    groupe: {},
    affectation: { ofPupil: true },
    seance: {},
    fiche: {},
    observation_progression: { ofPupil: true },
    bilan: {},
  },
  maternelle: {
    observation: { ofPupil: true, donnees: observation },
    planification: {},
    journal: {},
    fiche: {},
    bilan: {},
  },
} satisfies Record<string, Readonly<Record<string, RecordType>>>;

export type Module = keyof typeof modules;
export const recordTypes = (module: Module): Readonly<Record<string, RecordType>> => modules[module];
