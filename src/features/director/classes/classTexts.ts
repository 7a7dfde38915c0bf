/*
 * Puts a class into the words of its card, with the same three cases for title and line: available
 * classes show figures, those of another year are named but said not to count, and the rest are
 * only called unavailable. `teacherText` also names the teachers of attachments.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassEntry, SharedTeacher } from '../../../core/directorAnswers';
import { formatWholePercent } from '../../../core/numbers';
import { formatFigure } from '../shared/formatFigure';
import { headcountText, heldCount } from '../shared/headcountText';

/** It counts in no total, and can still be read. */
export const fromOtherYear = ({ raison }: Received<ClassEntry>) => raison === 'ANNEE_DIFFERENTE';

export function classTitle(entry: Received<ClassEntry>): string {
  if (entry.disponible === true) return entry.nom ?? '';
  return fromOtherYear(entry) ? `${entry.nom} (${entry.annee_scolaire})` : 'Classe indisponible';
}

export function classLine(entry: Received<ClassEntry>): string {
  if (entry.disponible === true) return `${teacherText(entry)} · ${headcountText(entry)}${resultsText(entry)}`;
  return fromOtherYear(entry)
    ? "Classe d'une autre année scolaire : elle ne compte dans aucun total."
    : "Données absentes, archivées ou changées de propriétaire : aucun chiffre n'est affiché.";
}

export const showsContact = (entry: Received<ClassEntry>): boolean => !fromOtherYear(entry);

export function teacherText({ enseignant, civilite_enseignant }: Received<SharedTeacher>) {
  if (!enseignant) return 'Enseignant (nom non partagé)';
  return [civilite_enseignant, enseignant].filter(Boolean).join(' ');
}

/**
 * The order decides: a qualitative class tells only its number of observations, then the latest
 * period goes before the average of the year.
 */
function resultsText({ resultats_annuels: year = {}, derniere_periode: period }: Received<ClassEntry>): string {
  if (year.nature === 'qualitatif') return ` · ${heldCount(year.nombre_observations ?? 0, 'observation')}`;
  if (period) {
    const { libelle, moyenne, base, taux_reussite } = period;
    return ` · ${libelle} : moyenne ${formatFigure(moyenne)} / ${base}, réussite ${formatWholePercent(taux_reussite)}`;
  }
  // Tests the type because an average of 0 is a result to show, while null or nothing means that
  // no mark is entered.
  if (typeof year.moyenne_classe !== 'number') return ' · aucune note saisie';
  return ` · moyenne ${formatFigure(year.moyenne_classe)} · réussite ${formatWholePercent(year.taux_reussite)}`;
}
