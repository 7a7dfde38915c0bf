import type { Day } from '../../src/core/clock';
import { makeDocument } from '../../src/documents/builder';
import { namedApart } from '../../src/features/pupils/pupilRecord';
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

/** The results of a class in one period. */
export function resultsToPrint(
  school: Establishment,
  { attachment, calculator, pupils, record }: AttachedClass,
  type: string,
  today: Day,
) {
  const { nom, niveau, annee_scolaire } = record!;
  const year = type === annual ? calculator?.statistics() : undefined;
  const results = type === annual ? undefined : calculator?.evaluation(type);
  const base = year?.base_moyenne ?? results?.base_moyenne;
  if (!base) throw new Refusal("Cette classe n'a pas de notes pour cette période.", 'RESULTATS_ABSENTS');
  const head: ResultsHead = {
    ...{ schoolName: school.nom, locality: school.localite, sector: '', className: nom, level: niveau, base },
    ...{ schoolYear: annee_scolaire, teacher: attachment.nom_enseignant, director: school.role.nom },
  };
  return results
    ? ({
        kind: 'evaluation',
        head,
        results: { ...results, eleves: namedApart(results.eleves, pupils, today) },
      } as const)
    : ({ kind: 'year', head, year: year!, pupils: namedApart(pupils, pupils, today) } as const);
}

/** By rank, as the teacher's own documents show them. */
export async function makeResultsFile(
  given: ReturnType<typeof resultsToPrint>,
  format: 'PDF' | 'XLSX',
): Promise<Uint8Array<ArrayBuffer>> {
  const { head } = given;
  const order = 'rang';
  if (given.kind === 'evaluation')
    return format === 'XLSX'
      ? evaluationWorkbook(head.className, head.schoolYear, given.results, order)
      : makeDocument(evaluationPdf, { head, results: given.results, order }, workshop);
  const { year: statistics, pupils } = given;
  return format === 'XLSX'
    ? yearWorkbook(head.className, head.schoolYear, statistics, pupils, order)
    : makeDocument(synthesisPdf, { head, statistics, pupils, order }, workshop);
}
