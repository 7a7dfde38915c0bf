import { RuleError } from '../core/errors';
import type { Texts } from '../platform/platform';
import { emptyRegister, parseRegisterText, registerToJson, type AttendanceRegister } from './attendanceRegister';
import { identityFileTag } from './identityDatabases';

export type RegisterLoadResult =
  | { readonly state: 'absent' }
  | { readonly state: 'valide'; readonly register: AttendanceRegister }
  /** There is one, which must be neither used nor written over. */
  | { readonly state: 'illisible'; readonly message: string };

/** The phone's storage refuses; the message is shown as it is. */
class RegisterStorageError extends RuleError {
  override name = 'RegisterStorageError';
}

const unreadableText =
  "Le registre enregistré est illisible ou son stockage est indisponible. Il a été conservé sans modification. N'effacez pas les données de l'application ; contactez le service client.";

export const registerStorageKey = async (classId: string, identity: string): Promise<string> =>
  `registre_appel_${await identityFileTag(identity)}_${classId}`;

/** The register that the phone keeps of a class; never fails. */
export async function loadRegister(texts: Texts, classId: string, identity: string): Promise<RegisterLoadResult> {
  try {
    const stored = await texts.read(await registerStorageKey(classId, identity));
    return stored === undefined ? { state: 'absent' } : { state: 'valide', register: parseRegisterText(stored) };
  } catch {
    return { state: 'illisible', message: unreadableText };
  }
}

/** The register to work on: the one that is kept, or a new one. */
export async function openRegister(...which: Parameters<typeof loadRegister>): Promise<AttendanceRegister> {
  const loaded = await loadRegister(...which);
  if (loaded.state === 'illisible') throw new RegisterStorageError(loaded.message);
  return loaded.state === 'valide' ? loaded.register : emptyRegister;
}

export async function saveRegisterRecord(
  texts: Texts,
  classId: string,
  register: AttendanceRegister,
  identity: string,
): Promise<void> {
  const kept = await loadRegister(texts, classId, identity);
  if (kept.state === 'illisible') throw new RegisterStorageError(kept.message);
  const key = await registerStorageKey(classId, identity);
  if (!(await texts.write(key, JSON.stringify(registerToJson(register)))))
    throw new RegisterStorageError('enregistrement du registre refuse par le stockage du telephone');
}
