import { AppError } from '../../core/errors';
import { identityFileTag } from '../../data/identityDatabases';
import { readJsonMap } from '../../data/json';
import { surelyPast } from '../../data/surelyPast';
import type { Platform } from '../../platform/platform';
import { OfflineSheetStore } from './offlineSheetStore';

const root = 'support/fiches_hors_ligne';

/** The folder of one identity. That of another one is never touched: its copies wait for their owner. */
export async function openOfflineSheetStore(
  phone: Pick<Platform, 'clock' | 'files' | 'preferences'>,
  identity: string,
): Promise<OfflineSheetStore> {
  const { clock, files } = phone;
  const exists = async (folder: string) => (await files.list(folder)).length > 0;
  const current = `${root}/${await identityFileTag(identity)}`;
  // Folders once bore the identity itself, which is unambiguous only in these letters.
  const older = /^[A-Za-z0-9-]+$/.test(identity) ? `${root}/${identity}` : undefined;
  const folder = older && !(await exists(current)) && (await exists(older)) ? older : current;

  const owner = `${folder}/identite.json`;
  const stored = await files.read(owner);
  if (stored && readJsonMap(new TextDecoder().decode(stored))?.['device_id'] !== identity)
    throw new AppError('Copies appartenant à une autre identité : conservées sans modification');
  if (!stored) await files.write(owner, new TextEncoder().encode(JSON.stringify({ device_id: identity })));

  const store = new OfflineSheetStore(files, folder, clock);
  await store.purgeOfflineStore(surelyPast(phone)).catch(() => 0); // it is tried again at the next opening
  return store;
}
