import type { Data } from '../backend/data/data';
import type { Attachment, Establishment } from '../backend/data/direction';
import { sharingConditions } from '../backend/routes/directorAccess';

const noted = '2026-10-01T08:00:00.000Z';

/** Makes an account the director of a school; `attachClasses` fills it. */
export function keepDirection(data: Data, director: string, given: Partial<Establishment> = {}): Establishment {
  const establishment: Establishment = {
    ...{ id: `ETB-${director}`, account: director, active: true, nom: 'EPP Cocody 3', code_officiel: '001234' },
    ...{ drena: 'ABIDJAN 1', iepp: 'COCODY', groupe_scolaire: '', localite: 'Abidjan', annee_scolaire: '2026-2027' },
    role: { titre: 'Directrice', nom: 'KOUASSI Aya', civilite: 'Mme' },
    ...{ code: null, classes_declarees: null, complements: {} },
    ...given,
  };
  return data.transaction(() => data.establishments.set(establishment.id, establishment));
}

/** Attaches every class of an account to a school; without `accord` the teacher shares no names. */
export function attachClasses(
  data: Data,
  { id: etablissement_id }: Establishment,
  teacher: string,
  given: Partial<Attachment> = {},
): readonly Attachment[] {
  return data.transaction(() =>
    data.classes
      .where(({ record }) => data.schools.get(record.school_id)?.account === teacher)
      .map(({ record: { classroom_id, school_id } }) =>
        data.attachments.set(`RAT-${classroom_id}`, {
          ...{ id: `RAT-${classroom_id}`, account: teacher, school_id, classroom_id, etablissement_id },
          ...{ statut: 'ACTIF', nom_enseignant: 'KONAN Yao', civilite: 'M.', accord: sharingConditions.version },
          ...{ demande_le: noted, decide_le: noted, motif: null },
          ...given,
        }),
      ),
  );
}
