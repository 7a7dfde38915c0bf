import type { Data } from '../data/data';
import type { Attachment, Establishment, Journal } from '../data/direction';
import { recordKey } from '../data/records';
import { sharingConditions } from '../routes/directorAccess';
import type { SentJournal } from '../../src/core/directorAnswers';
import { systemRandom } from '../../src/core/random';
import { dayOf } from '../../src/core/clock';
import { classDaysOf, formatShortDate, mondayOf } from '../../src/core/days';
import { preparedSchoolYear } from '../../src/core/schoolYears';
import { keepSchool, sampleSchool } from './sampleSchool';
import { keepDocument, keepOffice, keepSheet, sampleSheet } from './sampleSendings';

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

/** A week that the teacher of an attached class sent to the direction; `id`: by which the director asks for it. */
export function keepJournal(data: Data, attachment: Attachment, given: Partial<Journal> = {}): Journal {
  const { id: rattachement_id, classroom_id } = attachment;
  const { lundi = '2026-10-05' } = given;
  const [first, second, , last] = classDaysOf(lundi).map(formatShortDate) as [string, string, string, string];
  const contenu: Partial<SentJournal> = {
    ...{ revision: false, periode: `DU LUNDI ${first} AU VENDREDI ${last}`.replaceAll('/', ' / ') },
    colonnes: [['maths', 'Mathématiques']],
    jours: [
      { nom: 'Lundi', date: first, cases: { maths: [['Calcul', 'Le boulier']] } },
      { nom: 'Mardi', date: second, cases: {} },
    ],
  };
  const journal: Journal = {
    ...{ id: `JOU-${classroom_id}`, rattachement_id, semaine: 3, lundi, contenu, registre: null },
    ...{ version: 1, statut: 'SOUMIS', soumis_le: '2026-10-04T18:30:00.000Z', decide_le: null },
    ...{ visa_nom: null, visa_titre: null, commentaire: null },
    ...given,
  };
  return data.transaction(() => data.journals.set(`${rattachement_id}|${journal.semaine}`, journal));
}

const teachers = [
  { civilite: 'M.', nom_enseignant: 'KOUADIO Yao', level: 'CP2', pupils: 41, silentDays: 0 },
  { civilite: 'Mme', nom_enseignant: 'TRAORÉ Fatoumata', level: 'CE1', pupils: 38, silentDays: 2 },
  { civilite: 'Mlle', nom_enseignant: "N'GUESSAN Grâce", level: 'CE2', pupils: 44, silentDays: 20 },
  { civilite: 'M.', nom_enseignant: 'ZADI Serge', level: 'CM1', pupils: 36, silentDays: 1, accord: null },
  { civilite: 'M.', nom_enseignant: 'DIOMANDÉ Lacina', level: 'CM2', pupils: 47, silentDays: 0 },
  { civilite: 'Mme', nom_enseignant: 'AKA Prisca', level: 'GS', pupils: 29, silentDays: 5 },
  { civilite: 'M.', nom_enseignant: 'SORO Ismaël', level: 'CP1', pupils: 52, silentDays: 0, statut: 'DEMANDE' },
] as const;

/** A director's school with the classes of several teachers; one shares no names, one has not been heard of lately. */
export function keepSampleDirection(
  data: Data,
  director: string,
  { random = systemRandom, now = new Date() } = {},
): Establishment {
  const annee_scolaire = preparedSchoolYear(dayOf(now));
  const establishment = keepDirection(data, director, { classes_declarees: 8, annee_scolaire });
  teachers.forEach(({ level, pupils, silentDays, ...shown }, index) => {
    const teacher = `${director}-${index}`;
    const lastContact = new Date(now.getTime() - silentDays * 86_400_000).toISOString();
    data.transaction(() => data.accounts.set(teacher, { ...noDevice, lastContact }));
    keepSchool(data, teacher, sampleSchool({ classes: { [level]: pupils }, annee_scolaire, random }));
    for (const attachment of attachClasses(data, establishment, teacher, shown))
      if (level === 'GS') observeClass(data, attachment.classroom_id);
      else if (silentDays < 2)
        keepJournal(data, attachment, { lundi: mondayOf(`${annee_scolaire.slice(0, 4)}-10-07`) });
    if (silentDays < 5) keepSheet(data, establishment, teacher, sampleSheet(shown, index));
  });
  keepOffice(data, establishment, `${director}-0`);
  keepDocument(data, establishment, `${director}-1`, { categorie: 'liste_classe', titre: 'Liste de classe — CE1 A' });
  keepDocument(data, establishment, `${director}-4`, { categorie: 'statistiques', titre: 'Statistiques — CM2 A' });
  return establishment;
}
const noDevice = { openOn: null, link: null, activeSchool: null, profile: {}, profileVersion: 0, consent: null };

/** Gives the first pupils of a kindergarten class an observation each, the last of them corrected once. */
export function observeClass(data: Data, classroom: string): void {
  const criteria = ['Reconnaît les couleurs', 'Raconte une histoire entendue', 'Range le matériel'];
  const pupils = data.pupils.where(({ record }) => record.classroom_id === classroom).slice(0, criteria.length);
  const keep = (id: string, index: number, appreciation: string, remplace_id?: string) => {
    const { school_id, student_id } = pupils[index]!.record;
    const seen = {
      discipline: 'Français',
      date: `2026-11-0${index + 2}`,
      critere: criteria[index],
      contexte: 'Ateliers',
    };
    const record = {
      ...{ id, type: 'observation', school_id, classroom_id: classroom, student_id, supprime: false },
      ...{ cree_le: noted, remplace_id },
      donnees: { niveau: 'GS', ...seen, fait_observe: 'Seul, après une démonstration', appreciation },
    };
    data.moduleRecords.set(recordKey('maternelle', record), {
      module: 'maternelle',
      version: 1,
      auteur: 'sample',
      record,
    });
  };
  data.transaction(() => {
    pupils.forEach((_, index) => keep(`${classroom}-${index}`, index, 'acquis'));
    const last = pupils.length - 1;
    keep(`${classroom}-corrected`, last, 'en_cours', `${classroom}-${last}`);
  });
}
