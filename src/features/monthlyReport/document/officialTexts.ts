/*
 * Collects the fixed and filled-in wording of the letterhead, title and signature, so that both
 * writers print the same. Answers come from the model's content, while the month and the reason
 * for a correction come from the record itself.
 */
import { monthAndYear } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import type { MonthlyReportRecord } from '../content/reportRecord';
import type { ReportDocumentModel } from './documentModel';
import { reportDateText, reportValueText } from './reportTexts';

/** The texts around the sections, alike in PDF and Word. */
export function officialTexts(
  { content, final }: ReportDocumentModel,
  { mois, motif_correction }: MonthlyReportRecord,
) {
  const { ministere, drena, iepp, etablissement, annee_scolaire, directeur } = content.identification;
  // These two skip the placeholder below: a blank place or a text that is no date becomes dots to
  // write on, in drafts and final reports alike.
  const { lieu, date_signature } = content.conclusion;
  // An empty `drena` reads "DRENAET : À renseigner" in a draft and "DRENAET : Non renseigné" in a
  // final report.
  const text = (value: string) => reportValueText(value, final);
  return {
    ministry: text(ministere).toUpperCase(),
    drena: `DRENAET : ${text(drena)}`,
    iepp: `IEPP : ${text(iepp)}`,
    school: text(etablissement),
    republic: "RÉPUBLIQUE DE CÔTE D'IVOIRE",
    motto: 'Union - Discipline - Travail',
    year: `Année scolaire ${text(annee_scolaire)}`,
    title: 'RAPPORT MENSUEL DU DIRECTEUR',
    month: `Mois ${withDe(monthAndYear(mois))}`,
    correction: motif_correction ? `Version corrigée : ${motif_correction}` : undefined,
    // dots where the place and the date are written by hand
    signedAt: `Fait à ${lieu.trim() || '.'.repeat(20)}, le ${reportDateText(date_signature) || '....../....../........'}`,
    signatory: 'Le Directeur / La Directrice',
    director: text(directeur),
  };
}
