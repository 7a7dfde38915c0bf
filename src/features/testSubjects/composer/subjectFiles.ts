import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { safeFileName } from '../../../documents/fileNames';
import type { PickedFile } from '../../../platform/platform';
import { downloadSubjectFile } from '../requests/subjectRequests';
import type { Proposal } from './proposal';

export const isPdf = (format: string): boolean => format === 'PDF';

/** A file of a subject, downloaded once: it stays among the phone's temporary files. */
export async function ensureSubjectFile(
  app: App,
  level: string,
  { requestId }: Proposal,
  format: string,
): Promise<PickedFile> {
  if (!requestId) throw new AppError('Sujet introuvable : recomposez-le.');
  const { files } = app.platform;
  const name = safeFileName(`proposition_sujet_${level}_${requestId}.${isPdf(format) ? 'pdf' : 'docx'}`);
  const path = `temporary/sujets/${name}`;
  const kept = await files.read(path).catch(() => undefined);
  if (kept) return { name, bytes: kept };
  const bytes = await downloadSubjectFile(app, requestId, format);
  await files.write(path, bytes).catch(() => {}); // a full phone opens it all the same
  return { name, bytes };
}
