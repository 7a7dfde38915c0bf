/*
 * Produces the month's distribution as a signed PDF or DOCX, then notes how far into the programme
 * it went. `makeSignedDocument` leads: it gets the name, the details for the direction and a
 * `make` callback, which receives the signatories and returns the bytes. The given school year
 * replaces the class's own in all three places that use it: the document, the direction's details
 * and the noted week.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PrimaryLevel } from '../../../core/levels';
import type { SchoolYear } from '../../../core/schoolYears';
import { removeAccents } from '../../../core/searchText';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import { makeSignedDocument } from '../../documents';
import { teacherOfClass } from '../../direction';
import { plannedWeeks } from '../../programme';
import { usedColumns, type Distribution } from '../distribution';
import { buildDistributionDocumentModel } from './distributionDocument';

interface PrintedDistribution {
  readonly distribution: Distribution;
  readonly level: PrimaryLevel;
  /** Of the month: it may be prepared in the summer, for the class of the year before. */
  readonly schoolYear: SchoolYear;
  readonly schoolClass: ActiveClass;
  readonly format: 'pdf' | 'docx';
  readonly onBusy: (busy: boolean) => void;
  readonly onKept: () => void;
}

/** The month as a document; the next distribution of the level goes on where this one ends. */
export async function produceMonthlyDistributionDocument(
  app: App,
  route: RouteInside,
  { distribution, level, schoolYear, schoolClass, format, onBusy, onKept }: PrintedDistribution,
): Promise<void> {
  const { month } = distribution;
  const builder = format === 'pdf' ? 'distributionPdf' : 'distributionDocx';
  await makeSignedDocument(app, route, {
    kind: 'repartition',
    builder,
    name: `Repartition_${level}_${removeAccents(month.toLowerCase())}.${format}`,
    onBusy,
    onKept,
    direction: {
      categorie: 'repartition',
      titre: `Répartition mensuelle — ${month} (${level})`,
      part: month,
      schoolClass: { ...schoolClass, schoolYear },
    },
    async make(signatories) {
      const teacher = await teacherOfClass(app, schoolClass.classId);
      // `builder` must be the one given to `makeSignedDocument` above. The class's school name
      // comes before the teacher's, which serves only where the former is blank.
      const bytes = await app.documents.build(
        builder,
        buildDistributionDocumentModel(
          distribution,
          level,
          { ...teacher, schoolYear, school: schoolClass.schoolName.trim() || teacher.school },
          signatories,
        ),
      );
      // Comes after the build, so a document that failed does not move the starting week of the
      // next distribution. The bytes do not wait for it. At least one column must be used, as the
      // last one gives the week.
      void app
        .service(plannedWeeks)
        .keep('repartition', { ...schoolClass, schoolYear }, usedColumns(distribution).at(-1)!.week);
      return bytes;
    },
  });
}
