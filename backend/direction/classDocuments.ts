import { makeDocument } from '../../src/documents/builder';
import { evaluationPdf } from '../../src/features/reportCards/evaluationPdf';
import type { ResultsHead } from '../../src/features/reportCards/resultsHead';
import { synthesisPdf } from '../../src/features/reportCards/synthesisPdf';
import type { Establishment } from '../data/direction';
import { face } from '../documentFonts';
import { Refusal } from '../http/refusal';
import { evaluationWorkbook, yearWorkbook } from '../resultsWorkbook';
import type { AttachedClass } from './attachedClasses';
import { annual } from './periods';

const workshop = { face, progress: () => {} };

/** The results of a class in one period, by rank, as the teacher's own documents show them. */
export async function classResultsDocument(
  school: Establishment,
  { attachment, calculator, pupils, record }: AttachedClass,
  type: string,
  format: 'PDF' | 'XLSX',
): Promise<Uint8Array<ArrayBuffer>> {
  const { nom, niveau, annee_scolaire } = record!;
  const year = type === annual ? calculator?.statistics() : undefined;
  const results = type === annual ? undefined : calculator?.evaluation(type);
  const base = year?.base_moyenne ?? results?.base_moyenne;
  if (!base) throw new Refusal("Cette classe n'a pas de notes pour cette période.", 'RESULTATS_ABSENTS');
  const head: ResultsHead = {
    ...{ schoolName: school.nom, locality: school.localite, sector: '', className: nom, level: niveau, base },
    ...{ schoolYear: annee_scolaire, teacher: attachment.nom_enseignant, director: school.role.nom },
  };
  if (results)
    return format === 'XLSX'
      ? evaluationWorkbook(nom, annee_scolaire, results, 'rang')
      : makeDocument(evaluationPdf, { head, results, order: 'rang' }, workshop);
  return format === 'XLSX'
    ? yearWorkbook(nom, annee_scolaire, year!, pupils, 'rang')
    : makeDocument(synthesisPdf, { head, statistics: year!, pupils, order: 'rang' }, workshop);
}
