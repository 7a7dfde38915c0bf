/*
 * Writes the current month as plain text, one line per fact, with the same computed figures as the
 * documents. The totals come first, then one line per balance for consumption and for closing
 * stock, both through lineOf.
 */
import { computeCanteenMonth, type FoodstuffBalance } from './canteenMonth';
import { foodstuffName, type CanteenMonthlyReport } from './canteenReport';
import { formatCanteenNumber } from './figures';
import { parametersOf } from './months';
import { fundsInWords } from './reportExport';
import { canteenMonthTitle } from './wording';

/** The month in a few lines, to be sent as a message. */
export function canteenReportSummaryText(report: CanteenMonthlyReport): string {
  const { header, months, current } = report;
  const result = computeCanteenMonth(parametersOf(report, current), months[current]!, current);
  const funds = formatCanteenNumber(result.funds);
  // An empty school or IEPP name leaves out its label and separator too, since the empty text
  // itself is what gets inserted.
  const { source, ecole, iepp } = header;
  return [
    `RAPPORT MENSUEL SUR LES STOCKS DE VIVRES — ${canteenMonthTitle(current)}`,
    `Source : ${source}${ecole && ` · École : ${ecole}`}${iepp && ` · IEPP : ${iepp}`}`,
    `Jours école : ${result.schoolDays} · Jours cantine : ${result.canteenDays}`,
    `Repas servis : ${formatCanteenNumber(result.meals)} · Total fonds : ${funds} F`,
    `Somme versée à l'IEP : ${funds} F (${fundsInWords(result.funds)})`,
    '',
    'CONSOMMATION',
    ...result.consumption.map(lineOf),
    '',
    'STOCK À LA FIN DU MOIS',
    ...result.endStock.map(lineOf),
  ].join('\n');
}

/**
 * 1310 kg in 26 packages without a packaging name ends in « 1 310 kg (26 colis) ». The brackets go
 * only when packages is undefined; zero packages are still written.
 */
function lineOf({ foodstuff, kg, packages, packaging }: FoodstuffBalance): string {
  const count = packages === undefined ? '' : ` (${formatCanteenNumber(packages)} ${packaging || 'colis'})`;
  return `- ${foodstuffName(foodstuff)} : ${formatCanteenNumber(kg)} kg${count}`;
}
