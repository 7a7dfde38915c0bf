/*
 * Turns a blocked operation into rows of label, phone value and server value, ready to be
 * displayed. The phone side is read from donnees, the server side from valeur within reponse, both
 * stored as JSON text. Operations that don't carry a champs map are first brought to the same
 * shape by fieldsOf, so that one loop can build all rows. The helpers below it turn marks, totals
 * and blanks into text.
 */
import { subjectDisplayName } from '../../core/evaluations';
import { frenchNumber } from '../../core/numbers';
import { isJsonMap, mapIn, readJsonMap, textOf, type JsonMap } from '../../data/json';
import type { Operation } from '../../data/mainStore/queue';
import type { ClassFields, PupilFields, SchoolFields } from '../../data/records';
import { valueAt } from '../../core/valueAt';

export interface ComparedField {
  readonly label: string;
  readonly here: string;
  readonly onServer: string;
}

/** What a change in conflict wants to write, field by field, beside what the backend holds. */
export function conflictComparisonRows({ type, donnees, reponse }: Operation): ComparedField[] {
  // Unreadable data counts as an empty change, which gives fewer rows instead of an error.
  const change = readJsonMap(donnees) ?? {};
  const value = readJsonMap(reponse)?.['valeur'];
  // A valeur of null or a missing one leaves this undefined, and every server cell then gets the
  // text for absence.
  const held = isJsonMap(value) ? value : undefined;
  const absent = aboutMarks.has(type) ? 'aucune' : '—';
  // Spreading false adds nothing, so a change without champs relies on fieldsOf alone; where both
  // give a field, fieldsOf wins.
  const written = { ...(isJsonMap(change['champs']) && change['champs']), ...fieldsOf[type]?.(change) };
  const fields = Object.entries(written).map(([field, here]) => ({
    label: valueAt(labels, field) ?? field,
    here: shown(here),
    onServer: held ? heldText(field, held) : absent,
  }));
  // Archiving and restoring write active themselves and already have a row for it. For other
  // changes, such as a new name for a class whose active is false on the server, a row on the
  // deletion is put first.
  const isDeletion = !('active' in written) && held?.['active'] === false;
  return isDeletion
    ? [{ label: 'Supprimé', here: 'non', onServer: 'oui, sur votre autre appareil' }, ...fields]
    : fields;
}

/** The other phone has put away what was changed here. */
export const wasDeletedElsewhere = ({ type, reponse }: Operation): boolean =>
  type !== 'archiver_eleve' && mapIn(readJsonMap(reponse)?.['valeur'])['active'] === false;

/**
 * A mark needs the whole record, since its total stands in another field. For active, anything but
 * an explicit false reads as oui.
 */
function heldText(field: string, held: JsonMap): string {
  if (field === 'active') return held['active'] === false ? withdrawn : 'oui';
  return field === 'note_obtenue' ? markText(held) : shown(held[field]);
}

const withdrawn = 'non (supprimé)';
const aboutMarks = new Set(['enregistrer_note', 'effacer_note', 'enregistrer_appreciation']);

/** Changes that write something else than fields of a record. */
const fieldsOf: Partial<Record<Operation['type'], (change: JsonMap) => JsonMap>> = {
  // Fields are picked by name, and one that is missing still gets a row: a class created without
  // annee_scolaire shows a dash there.
  creer_ecole: ({ nom, annee_scolaire }) => ({ nom, annee_scolaire }),
  creer_classe: ({ nom, niveau, annee_scolaire }) => ({ nom, niveau, annee_scolaire }),
  enregistrer_note: (change) => ({ note_obtenue: markText(change) }),
  effacer_note: () => ({ note_obtenue: 'effacée' }),
  enregistrer_appreciation: ({ texte }) => ({ texte }),
  // Uses the same words as heldText, so equal states read alike on both sides.
  archiver_eleve: () => ({ active: withdrawn }),
  restaurer_eleve: () => ({ active: 'oui' }),
};

/**
 * Tests for null and undefined only, because 0 is a real mark: 0 out of 20 gives 0 / 20, and no
 * mark gives a dash.
 */
const markText = ({ note_obtenue: mark, bareme }: JsonMap): string =>
  mark === null || mark === undefined ? '—' : `${shown(mark)} / ${shown(bareme)}`;

/**
 * Numbers go first so that 0 is not taken for a blank. An empty string or an absent value becomes
 * a dash.
 */
function shown(value: unknown): string {
  if (typeof value === 'number') return frenchNumber(value);
  return isJsonMap(value) ? totalsText(value) : textOf(value) || '—';
}

/** « Dictée 20, Mathématiques 50 ; moyenne sur 10 »: what a class has of its own. */
function totalsText({ compositions, mensuelles, base_moyenne }: JsonMap): string {
  // A value that is no map counts as empty and gives an empty text, which the filter below
  // removes.
  const list = (totals: unknown) =>
    Object.entries(mapIn(totals))
      .map(([subject, total]) => `${subjectDisplayName(subject)} ${shown(total)}`)
      .join(', ');
  const parts = [
    list(compositions),
    isJsonMap(mensuelles) && `compositions mensuelles : ${list(mensuelles)}`,
    typeof base_moyenne === 'number' && `moyenne sur ${base_moyenne}`,
  ];
  // With base_moyenne null and no totals, nothing is left to join, and the text says that the
  // level's own totals apply.
  return parts.filter(Boolean).join(' ; ') || 'ceux du niveau';
}

/**
 * Ties the labels to the record types: a field added there without a label here fails the type
 * check. At run time an unknown field still shows, under its raw name.
 */
type Compared = keyof SchoolFields | keyof ClassFields | keyof PupilFields | 'note_obtenue' | 'texte' | 'active';
const labels: Readonly<Record<string, string>> = {
  nom: 'Nom',
  prenoms: 'Prénoms',
  sexe: 'Genre',
  date_naissance: 'Date de naissance',
  lieu_naissance: 'Lieu de naissance',
  contacts: 'Contacts',
  matricule: 'Matricule',
  conduite: 'Conduite',
  nationalite: 'Nationalité',
  groupe_eps: 'Groupe EPS',
  sans_extrait: 'Sans extrait',
  nom_parent: 'Nom du parent',
  scolarite_classe: 'Scolarité dans la classe',
  scolarite_totale: 'Scolarité totale',
  profil_apprenants: 'Profil',
  ordre: 'Ordre',
  annee_scolaire: 'Année scolaire',
  niveau: 'Niveau',
  baremes_personnalises: 'Barèmes',
  code_ecole: 'Code école',
  localite: 'Localité',
  note_obtenue: 'Note',
  texte: 'Appréciation',
  active: 'Dans la classe',
} satisfies Record<Compared, string>;
