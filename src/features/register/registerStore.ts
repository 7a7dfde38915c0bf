import { RuleError } from '../../core/errors';
import { identityFileTag } from '../../data/identityDatabases';
import type { Platform } from '../../platform/platform';
import { emptyRegister, parseRegisterText, registerToJson, type AttendanceRegister } from './attendanceRegister';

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
const unverifiedText =
  "Ancien registre conservé. Une vérification de l'identité de sa classe est nécessaire avant de l'ouvrir.";

type Stored = Pick<Platform, 'preferences' | 'texts'>;

/** Older versions kept registers without naming the phone's identity, and among the preferences. */
const olderKey = (classId: string) => `registre_appel_${classId}`;
const ownerKey = (classId: string) => `registre_proprietaire_${classId}`;

export const registerStorageKey = async (classId: string, identity?: string): Promise<string> =>
  identity === undefined ? olderKey(classId) : `registre_appel_${await identityFileTag(identity)}_${classId}`;

/**
 * The register that the phone keeps of a class; never fails. One of an older version is taken over once, by the first
 * identity for which `isClassVerified` says that the class is the teacher's own.
 */
export async function loadRegister(
  { preferences, texts }: Stored,
  classId: string,
  identity: string,
  isClassVerified: () => Promise<boolean> = () => Promise.resolve(false),
): Promise<RegisterLoadResult> {
  try {
    const key = await registerStorageKey(classId, identity);
    const stored = await texts.read(key);
    if (stored !== undefined) return { state: 'valide', register: parseRegisterText(stored) };
    const readOlder = async (olderOne: string) => (await texts.read(olderOne)) ?? preferences.getText(olderOne);
    const older = await readOlder(olderKey(classId));
    if (older === undefined) return { state: 'absent' };
    const owner = await readOlder(ownerKey(classId));
    if ((owner !== undefined && owner !== identity) || !(await isClassVerified()))
      return { state: 'illisible', message: unverifiedText };
    const register = parseRegisterText(older);
    if (!(await texts.write(ownerKey(classId), identity))) throw new Error('Propriétaire non enregistré');
    if (!(await texts.write(key, older))) throw new Error('Migration non enregistrée');
    return { state: 'valide', register };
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
  phone: Stored,
  classId: string,
  register: AttendanceRegister,
  identity: string,
): Promise<void> {
  const kept = await loadRegister(phone, classId, identity);
  if (kept.state === 'illisible') throw new RegisterStorageError(kept.message);
  const key = await registerStorageKey(classId, identity);
  if (!(await phone.texts.write(key, JSON.stringify(registerToJson(register)))))
    throw new RegisterStorageError('enregistrement du registre refuse par le stockage du telephone');
}
