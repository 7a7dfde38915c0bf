import { withDe } from '../../../core/frenchWords';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PupilFields } from '../../../data/records';
import { AppError } from '../../../core/errors';
import { myDocuments } from '../../../documents/myDocuments';
import { shareDocument, showFileCreatedSheet } from '../../documents';
import {
  exportResults,
  tellNote,
  type ExportedResults,
  type ResultsFormat,
  type WantedResults,
} from '../../reportCards';
import { classHub } from '../../schools';
import { parentNumberProblem } from './parentNumbers';
import { parentNumberChooser, sendToParent } from './sendToParent';

// What the screens' menus do with a document of results: each asks, makes it and tells by itself.

/** Keeps the document and offers to open it. */
export async function createResults(
  app: App,
  schoolClass: ActiveClass,
  wanted: WantedResults,
  format: ResultsFormat,
): Promise<void> {
  const made = await exportResults(app, schoolClass, wanted, format);
  if (made) await showFileCreatedSheet(app, made.file, made.after);
}

export async function shareResults(
  app: App,
  schoolClass: ActiveClass,
  wanted: WantedResults,
  format: ResultsFormat,
): Promise<void> {
  const made = await exportResults(app, schoolClass, wanted, format);
  if (made) await shareMade(app, made);
}

/** Without a word of the copy: what follows needs the place where it would be told. */
function kept(app: App, made: ExportedResults) {
  tellNote(app, made);
  return app.service(myDocuments).copyToDownloads(made.file.name, made.file.bytes, made.after.subFolder);
}

export async function shareMade(app: App, made: ExportedResults): Promise<void> {
  await shareDocument(app, await kept(app, made), made.after.shareText);
}

type OfPupil = Extract<WantedResults, { pupilId: string }>;

/** As a PDF by WhatsApp, to the number in the pupil's contacts. Most often a whole class gets theirs, one after the other. */
export async function sendResultsToParent(
  app: App,
  schoolClass: ActiveClass,
  wanted: OfPupil,
  { nom, prenoms, contacts }: PupilFields,
): Promise<void> {
  const problem = parentNumberProblem(contacts);
  if (problem) {
    const run = () => correctPupil(app, schoolClass, wanted.pupilId);
    return app.navigator.messages.show({
      text: problem,
      action: { label: 'Renseigner', run },
      about: 'numero_parent', // over the sheet or the form of the next pupil it would seem to speak of that one
    });
  }
  const number = await parentNumberChooser(app, contacts);
  const made = number && (await exportResults(app, schoolClass, wanted, 'PDF', { asksOnce: true }));
  if (!made) return;
  const { name, schoolYear } = schoolClass;
  const message =
    wanted.kind === 'releve'
      ? `Bonjour, voici le relevé de notes ${withDe([prenoms, nom].filter(Boolean).join(' '))} (${name}, année scolaire ${schoolYear}). Cordialement.`
      : made.after.shareText!;
  await sendToParent(app, number, await kept(app, made), message);
}

/** Results know little of a pupil: the form takes the whole record. */
async function correctPupil(app: App, { classId }: ActiveClass, pupilId: string): Promise<void> {
  const { entries } = await app.service(classHub).classes();
  const entry = entries.find(({ record }) => record.classroom_id === classId);
  const pupil = entry?.record.eleves.find(({ student_id }) => student_id === pupilId);
  if (!entry || !pupil) throw new AppError("Cet élève n'est pas disponible dans la classe enregistrée.");
  const { openPupilForm } = await import('../../myPupils');
  await openPupilForm(app, entry, pupil);
}
