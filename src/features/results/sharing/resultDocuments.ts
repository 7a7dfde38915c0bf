import { withDe } from '../../../core/frenchWords';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PupilFields } from '../../../data/records';
import { myDocuments } from '../../../documents/myDocuments';
import { shareDocument, showFileCreatedSheet } from '../../documents';
import {
  exportResults,
  tellNote,
  type ExportedResults,
  type ResultsFormat,
  type WantedResults,
} from '../../reportCards';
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

/** As a PDF by WhatsApp, to the number in the pupil's contacts. */
export async function sendResultsToParent(
  app: App,
  schoolClass: ActiveClass,
  wanted: OfPupil,
  { nom, prenoms, contacts }: PupilFields,
): Promise<void> {
  const problem = parentNumberProblem(contacts);
  if (problem) return app.navigator.showTimedMessage(problem);
  const number = await parentNumberChooser(app, contacts);
  const made = number && (await exportResults(app, schoolClass, wanted, 'PDF'));
  if (!made) return;
  const { name, schoolYear } = schoolClass;
  const message =
    wanted.kind === 'releve'
      ? `Bonjour, voici le relevé de notes ${withDe([prenoms, nom].filter(Boolean).join(' '))} (${name}, année scolaire ${schoolYear}). Cordialement.`
      : made.after.shareText!;
  await sendToParent(app, number, await kept(app, made), message);
}
