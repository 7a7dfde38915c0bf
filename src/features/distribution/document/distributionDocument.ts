/*
 * Gathers one month's plan, the teacher's details and the signatories into the plain model that
 * the Word and PDF writers lay out. The weeks and the texts of each row are taken from the same
 * used columns, so `texts[n]` belongs to `weeks[n]`.
 */
import { isFeminineCivility } from '../../../core/civility';
import { formatShortDate } from '../../../core/days';
import type { Signatory } from '../../../documents/signatories';
import type { TeacherProfile } from '../../../data/teacherProfile';
import { usedColumns, type Distribution } from '../distribution';
import { sectionsForLevel } from '../sections';
import type { MonthlyDistributionModel } from './printedMonth';

export function buildDistributionDocumentModel(
  distribution: Distribution,
  level: string,
  teacher: TeacherProfile,
  signatories: readonly Signatory[],
): MonthlyDistributionModel {
  const columns = usedColumns(distribution);
  const sections = sectionsForLevel(level, columns.map(({ week }) => week)); // prettier-ignore
  const held = teacher.classHeld.trim();
  return {
    level,
    iepp: teacher.iepp,
    sector: teacher.pedagogicalSector,
    school: teacher.school,
    className: held.toUpperCase().startsWith(level) ? held : level,
    month: distribution.month,
    schoolYear: teacher.schoolYear,
    weeks: columns.map(({ dates }) => ({
      from: dates ? formatShortDate(dates.first) : '',
      to: dates ? formatShortDate(dates.last) : '',
    })),
    rows: sections.map((section) => ({ ...section, texts: columns.map(({ texts }) => texts[section.key] ?? '') })),
    signatures: signatories.map(({ role, title, name }) => ({
      caption: role === 'maitre' ? holderOf(teacher) : title.toUpperCase(),
      name,
    })),
  };
}

const holderOf = ({ civility }: TeacherProfile) =>
  isFeminineCivility(civility) ? 'LA TENANTE DU COURS' : 'LE TENANT DU COURS';
