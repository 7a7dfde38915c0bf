import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { joinedFileName } from '../../../documents/fileNames';
import { myDocuments } from '../../../documents/myDocuments';
import { readJsonMap } from '../../../data/json';
import type { PickedFile } from '../../../platform/platform';
import { downloadSubjectFile } from '../requests/subjectRequests';
import type { Proposal } from './proposal';

export const isPdf = (format: string): boolean => format === 'PDF';

/** The files of printed tests. Each is fetched once, and lies in « Mes documents » from then on. */
export const subjectFiles = (app: App) => {
  const { preferences } = app.platform;
  const documents = app.service(myDocuments);
  const underWay = new Map<string, Promise<PickedFile>>();
  /** The name that each file of the level's last test has there. */
  const namesKey = (level: string) => `fichiers_sujet_${level}`;
  const keptNames = (level: string) => readJsonMap(preferences.getText(namesKey(level))) ?? {};

  async function fetched(level: string, { requestId, papers }: Proposal, format: string): Promise<PickedFile> {
    if (!requestId)
      throw new AppError("Ce sujet n'est plus au serveur. Touchez « Modifier le sujet », puis imprimez-le de nouveau.");
    const { [format]: name, request_id } = keptNames(level);
    const kept =
      request_id === requestId && typeof name === 'string'
        ? await documents.read({ fichier: name }).catch(() => undefined)
        : undefined;
    if (kept) return kept;
    const bytes = await downloadSubjectFile(app, requestId, format);
    const title = joinedFileName(['Sujet', level, ...papers], isPdf(format) ? 'pdf' : 'docx');
    const saved = await documents.copyToDownloads(title, bytes, 'sujets');
    const known = keptNames(level);
    const names = { ...(known['request_id'] === requestId && known), request_id: requestId, [format]: saved.name };
    if (saved.copies.savedInMyDocuments) await preferences.setText(namesKey(level), JSON.stringify(names));
    return saved;
  }

  const file = (level: string, proposal: Proposal, format: string): Promise<PickedFile> => {
    const key = `${proposal.requestId} ${format}`;
    const made = underWay.get(key) ?? fetched(level, proposal, format).finally(() => underWay.delete(key));
    underWay.set(key, made);
    return made;
  };
  /** One after the other: the PDF is wanted first, and the Word file is the one that can be changed next year. */
  const keepAll = async (level: string, proposal: Proposal): Promise<void> => {
    for (const format of proposal.formats) await file(level, proposal, format).catch(() => undefined);
  };
  return { file, keepAll };
};
