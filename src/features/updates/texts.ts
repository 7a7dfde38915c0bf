/*
 * Formats versions, sizes and progress in French, and tidies the backend's sentence for display.
 * The functions only compute text.
 */
import type { UpdateStatus } from '../../api/versionEvaluation';
import { percentage, type UpdateState } from './updateState';

export const noRoomText = 'Espace de stockage insuffisant. Libérez de la place puis réessayez.';

/** `1.2.0 (build 34)` */
export const versionText = (name: string, build: number): string =>
  name ? `${name} (build ${build})` : `build ${build}`;

/** `12,5 Mo` */
export const sizeText = (bytes: number, decimals: 0 | 1 = 1): string =>
  `${(bytes / 1_048_576).toFixed(decimals).replace('.', ',')} Mo`;

/** `50 % · 25,0 Mo sur 50,0 Mo`; nothing while the size is unknown. */
export function transferText(state: UpdateState, decimals: 0 | 1 = 1): string | undefined {
  const percent = percentage(state);
  if (percent === undefined) return undefined;
  // 26,214,400 of 52,428,800 bytes gives the example above; percentage rounds down, so 100 appears
  // only once everything is received.
  return `${percent} % · ${sizeText(state.receivedBytes, decimals)} sur ${sizeText(state.totalBytes, decimals)}`;
}

/** The backend's sentence, without the address that a button opens. */
export function statusDisplayMessage(status: UpdateStatus | undefined, otherwise: string): string {
  const { message, url_telechargement: address } = status ?? {};
  // Each occurrence of the address is removed. A message made of the address alone becomes empty
  // after trimming, so the fallback is returned.
  const text = address ? (message ?? otherwise).replaceAll(address, '') : (message ?? otherwise);
  return text.trim() || otherwise;
}
