/*
 * Turns a wish for results into a finished file, made by the backend for Excel and by the phone
 * for PDF and Word. Both ways are brought down to one function that gives the bytes, which runs
 * inside `withFreshData`; the file's name and what follows the export are added there for both. On
 * the phone's way, loading starts before the question of who signs, and the class is read after
 * the answer.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { AppError } from '../../../core/errors';
import type { PupilRecord } from '../../../data/records';
import type { Signatory } from '../../../documents/signatories';
import { askDocumentSignatures } from '../../documents';
import { namedApart, pupilPhotos } from '../../pupils';
import { printableClass, unusableMarks } from './classData';
import { excelOfResults } from './excelExport';
import { bringUpToDate } from './bringUpToDate';
import {
  afterExport,
  resultsFileName,
  signatureKindOf,
  visaNoteOf,
  type ExportedResults,
  type ResultsFormat,
  type WantedResults,
} from './wantedResults';
import { withFreshData } from './withFreshData';

/**
 * Makes a document of results: asks who signs, sends what was entered here, and waits for the file. Nothing where the
 * teacher left, or where it could not be made, which is told. PDF and Word are made on this phone, without network.
 */
export async function exportResults(
  app: App,
  schoolClass: ActiveClass,
  wanted: WantedResults,
  format: ResultsFormat,
  { asksOnce = false } = {},
): Promise<ExportedResults | undefined> {
  // Only assigned in the branches below and called later, so nothing is built before the teacher
  // has answered.
  let made: () => Promise<Made>;
  // No signatures are asked for here, and `bringUpToDate` is not needed: `excelOfResults` sends
  // what waits by itself.
  if (format === 'XLSX') made = async () => ({ bytes: await excelOfResults(app, schoolClass, wanted) });
  else {
    const upToDate = bringUpToDate(app, schoolClass);
    app.documents.prepare(builderNames[wanted.kind][format]); // while the teacher says who signs
    const signatories = await askDocumentSignatures(app, {
      kind: signatureKindOf(wanted),
      classId: schoolClass.classId,
      note: visaNoteOf(wanted),
      asksOnce,
    });
    if (!signatories) return undefined;
    // `upToDate()` is called inside, so the age of the marks is measured when the document is
    // made, with the time spent on the question included.
    made = async () => madeHere(app, schoolClass, wanted, format, await upToDate(), signatories);
  }
  return withFreshData(
    app,
    schoolClass,
    () => `Impossible de préparer le ${{ PDF: 'PDF', DOCX: 'Word', XLSX: 'fichier' }[format]}.`,
    async () => {
      // The pupil is known only once the class has been read, and the file's name needs it.
      const { bytes, pupil, notice } = await made();
      const file = { name: resultsFileName(wanted, schoolClass, format, pupil), bytes };
      // `note` stands last and replaces one from `afterExport`, even where there is no notice.
      return { file, after: { ...afterExport(wanted, schoolClass, pupil), note: notice } };
    },
  );
}

/**
 * Builders by kind and format; Excel has none. `as const` keeps the names literal, so that `build`
 * can be given a known name and not just any string. A new kind needs an entry here and in the
 * table of requests in `madeHere`.
 */
const builderNames = {
  releve: { PDF: 'transcriptPdf', DOCX: 'transcriptDocx' },
  evaluation: { PDF: 'evaluationPdf', DOCX: 'evaluationDocx' },
  resultatEleve: { PDF: 'pupilResultPdf', DOCX: 'pupilResultDocx' },
  synthese: { PDF: 'synthesisPdf', DOCX: 'synthesisDocx' },
} as const;

/**
 * A pupil is there only for the documents of a single pupil; Excel gives the bytes alone.
 */
interface Made {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly pupil?: PupilRecord | undefined;
  readonly notice?: string | undefined;
}
async function madeHere(
  app: App,
  schoolClass: ActiveClass,
  wanted: WantedResults,
  format: 'PDF' | 'DOCX',
  age: number | undefined,
  signatories: readonly Signatory[],
): Promise<Made> {
  // The request for the class's data has kinds of its own: the table of an evaluation and one
  // pupil's result in it both need `resultatsEvaluation`.
  const request = {
    releve: 'releveEleve',
    evaluation: 'resultatsEvaluation',
    resultatEleve: 'resultatsEvaluation',
    synthese: 'statistiquesClasse',
  } as const;
  // The transcript and the year name no evaluation, so the field is left out for them.
  const asked = { kind: request[wanted.kind], ...('evaluation' in wanted && { type_evaluation: wanted.evaluation }) };
  const { head, pupils, calculator, notice } = await printableClass(app, schoolClass, asked, age, signatories);
  // Looked up in the list just read, since the pupil may no longer be in the class. After the
  // check below, the kinds with a `pupilId` surely have a pupil, which `pupil!` relies on.
  const pupil = 'pupilId' in wanted ? pupils.find(({ student_id }) => student_id === wanted.pupilId) : undefined;
  if ('pupilId' in wanted && !pupil) throw new AppError("Cet élève n'est pas disponible dans la classe enregistrée.");
  const build = async () => {
    const { documents } = app;
    const today = app.platform.clock.today();
    if (wanted.kind === 'synthese') {
      const { order = 'alphabetique' } = wanted;
      return documents.build(builderNames.synthese[format], {
        head,
        pupils: namedApart(pupils, pupils, today),
        order,
        statistics: calculator.statistics(),
      });
    }
    if (wanted.kind === 'releve') {
      const transcript = calculator.transcript(wanted.pupilId);
      if (!transcript) throw unusableMarks();
      return documents.build(builderNames.releve[format], { head, pupil: pupil!, transcript });
    }
    // Both kinds that remain name an evaluation.
    const results = calculator.evaluation(wanted.evaluation);
    if (!results) throw unusableMarks();
    if (wanted.kind === 'evaluation')
      return documents.build(builderNames.evaluation[format], {
        head,
        results: { ...results, eleves: namedApart(results.eleves, pupils, today) },
        order: wanted.order ?? 'alphabetique',
      });
    // Read for the PDF alone. A photo that cannot be read is left out and does not stop the
    // document.
    const photo =
      format === 'PDF'
        ? await app
            .service(pupilPhotos)
            .read(wanted.pupilId)
            .catch(() => undefined)
        : undefined;
    return documents.build(builderNames.resultatEleve[format], {
      head,
      results,
      pupilId: wanted.pupilId,
      ...(photo && { photo: photo.bytes }),
    });
  };
  return { bytes: await build(), pupil, notice };
}
