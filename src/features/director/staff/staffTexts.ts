/*
 * Builds the French lines about a school's staff and its heading from answers in which members may
 * be missing. For a person, an absent value makes its phrase disappear: the phrase is blanked
 * first, and blank parts are dropped before dots join the rest. The heading does the opposite and
 * prints an ellipsis, so a gap stays visible.
 */
import type { Received } from '../../../api/answerForm';
import type { StaffAnswer, StaffMember } from '../../../core/directorAnswers';
import { formatShortDate } from '../../../core/days';
import { uncountedTexts } from '../../../core/headcount';
import { safeParse } from '../../../core/safeParse';

type Text = string | number | undefined;
/**
 * Only empty texts, null and undefined are dropped; a plain truth test would also lose a 0.
 */
const joined = (parts: readonly Text[]): string => parts.filter((part) => part !== '' && part != null).join(' · ');
/**
 * The caller builds text before this test, so it may read "Mle undefined"; it is then thrown away.
 */
const when = (value: Text, text: string): string => (value === '' || value == null ? '' : text);
const shortDay = (day: string): string => (safeParse(day) ? formatShortDate(day) : '');

/**
 * Unknown numbers of boys or girls show a dash, while the staff and the pupils' total fall back to
 * 0. For 6, 18, 22 and 40 it begins "Personnel (6) · élèves G 18 F 22 T 40".
 */
export function staffTitle({ total = {} }: Received<StaffAnswer>): string {
  const { enseignants = 0, garcons, filles, eleves = 0, sans_genre = 0 } = total;
  return [
    `Personnel (${enseignants})`,
    `élèves G ${garcons ?? '–'} F ${filles ?? '–'} T ${eleves}`,
    ...uncountedTexts({ sans_genre }),
  ].join(' · ');
}

/** What someone is in the school. */
export const positionText = (line: Received<StaffMember>): string =>
  joined([
    line.fonction,
    when(line.genre, line.genre === 'F' ? 'Femme' : 'Homme'),
    when(line.matricule, `Mle ${line.matricule}`),
    line.emploi,
    line.classe_grade || line.echelon ? `Cl. ${line.classe_grade ?? ''} / Éch. ${line.echelon ?? ''}` : '',
  ]);

/** The class held, the dates and how to reach them. */
export const personText = (line: Received<StaffMember>): string =>
  joined([
    when(
      line.classe_tenue,
      `${line.classe_tenue} : G ${line.garcons ?? '–'} F ${line.filles ?? '–'} T ${line.total ?? ''}`,
    ),
    when(line.date_arrivee, `arrivé(e) le ${shortDay(line.date_arrivee ?? '')}`),
    when(
      line.date_naissance,
      `né(e) le ${shortDay(line.date_naissance ?? '')}${when(line.lieu_naissance, ` à ${line.lieu_naissance}`)}`,
    ),
    line.contact1,
    line.contact2,
  ]);

/** The lines under the school's name. */
export function headerTexts({ complements = {}, etablissement = {} }: Received<StaffAnswer>): readonly string[] {
  // A 0 counts as known and keeps its unit.
  const known = (value: Text, unit = '') => (value === '' || value == null ? '…' : `${value}${unit}`);
  // A missing distance becomes an empty text here, which known then shows as an ellipsis without
  // km.
  const distance = decimalComma(complements.distance_iep_km);
  // With || an empty code typed by the director also gives way to the official one; ?? would keep
  // it.
  const code = complements.code_ecole || etablissement.code_officiel;
  return [
    `Date de création : ${known(complements.date_creation)} · Secteur pédagogique : ${known(complements.secteur_pedagogique)}`,
    `Distance école – IEP : ${known(distance, ' km')} · Salles de classe : ${known(complements.nombre_salles)} · Code école : ${known(code)}`,
  ];
}

/** Of the distance alone: a point in a code or in the name of a sector belongs to it. */
export const decimalComma = (value: Text): string => String(value ?? '').replaceAll('.', ',');
