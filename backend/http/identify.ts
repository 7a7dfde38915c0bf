import { createHash } from 'node:crypto';
import type { Data } from '../data/data';
import type { Device } from '../data/model';
import { Malformed, Refusal } from './refusal';
import type { Caller, Route } from './route';

export const digest = (secret: string): string => createHash('sha256').update(secret).digest('hex');

/** Who sends the request, by its headers; refuses a device that is unknown, or on which the account is not open. */
export function identify(headers: Headers, access: Route['access'], data: Data): Caller | undefined {
  checkReportedStorage(headers.get('x-stockage-local'));
  if (access === 'anyone') return undefined;
  const id = headers.get('x-device-id');
  const token = headers.get('x-device-token');
  if (!id || !token)
    throw refused('AUTH_EN_TETES_ABSENTS', "Cet appareil ne s'est pas présenté au serveur. Réessayez dans un instant.");
  const device = data.devices.get(id);
  if (!device)
    throw refused(
      'AUTH_APPAREIL_NON_ENROLE',
      "Cet appareil n'est pas encore inscrit sur le serveur. Réessayez dans un instant.",
    );
  enrol(id, device, digest(token), data);
  if (access === 'account') requireSession(id, device, data);
  return { device: id, account: device.account };
}

/** The first use of a token ends the others. */
function enrol(id: string, device: Device, token: string, data: Data): void {
  if (!device.tokens.includes(token))
    throw refused(
      'AUTH_JETON_INVALIDE',
      "Cet appareil n'est pas reconnu par le serveur. Écrivez au service client (« Réglages », « Nous contacter »).",
    );
  if (!device.enrolled) data.transaction(() => data.devices.set(id, { ...device, tokens: [token], enrolled: true }));
}

function requireSession(id: string, device: Device, data: Data): void {
  const { openOn } = data.accounts.get(device.account)!;
  if (openOn === id) return;
  if (openOn && !device.signedOut)
    throw new Refusal('Votre compte est ouvert sur votre autre appareil.', 'SESSION_AILLEURS', 409);
  throw new Refusal('Votre compte est déconnecté.', 'COMPTE_DECONNECTE', 409);
}

const refused = (code: string, message: string) => new Refusal(message, code, 401);

function checkReportedStorage(report: string | null): void {
  if (report && !/^(plein|identite|ouverture|abimee|retabli);\d{4}-\d\d-\d\d$/.test(report))
    throw new Malformed(`X-Stockage-Local: ${report}`);
}
