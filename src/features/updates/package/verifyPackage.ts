/*
 * Checks a downloaded update before it may be installed, and removes it when it fails. Two groups
 * of tests run in order: size and digest against the manifest, then what Android reads from the
 * package against both the manifest and the installed application. Each test gives a French
 * sentence as its fault or undefined, and the first fault found ends the search. The file tests
 * can also be asked for alone, which answers yes or no and deletes nothing.
 */
import { DownloadRefusal } from '../../../api/packageTransfer';
import { siteAddress } from '../../../core/siteAddress';
import type { PackageContent, Platform } from '../../../platform/platform';
import type { Installation } from '../updateState';
import { applicationId, type UpdateManifest } from './manifest';

type Phone = Pick<Platform, 'files' | 'packages'>;

/**
 * Ends where the file may be installed: it is the announced one, it is this application, newer, signed by the same
 * people, and made for this phone. Otherwise the file is deleted, and the reason thrown.
 */
export async function verifyPackage(
  phone: Phone,
  path: string,
  manifest: UpdateManifest,
  installation: Installation | undefined,
  { alreadyChecked = false } = {},
): Promise<void> {
  // The flag skips only the size and the digest; the content is inspected on every call. A
  // rejected inspection becomes a fault of its own, so it too leads to the deletion below.
  const fault =
    (!alreadyChecked && (await faultOfFile(phone, path, manifest))) ||
    (await phone.packages.inspect(path).then(
      (content) => faultOfContent(content, manifest, installation),
      () => "Le fichier téléchargé n'a pas pu être vérifié par Android : il a été supprimé.",
    ));
  if (!fault) return;
  // A failed deletion is swallowed so that the caller still receives the refusal and its reason.
  await phone.files.delete(path).catch(() => {});
  throw new DownloadRefusal(fault, true);
}

export async function isCompletePackage(phone: Phone, path: string, manifest: UpdateManifest): Promise<boolean> {
  // A file that can't be read counts as incomplete instead of making the caller fail.
  return (await faultOfFile(phone, path, manifest).catch(() => 'unreadable')) === undefined;
}

async function faultOfFile({ files, packages }: Phone, path: string, { sizeBytes, sha256 }: UpdateManifest) {
  // The size comes first because a partial file is found that way without computing its digest.
  if ((await files.size(path)) !== sizeBytes)
    return 'Le fichier téléchargé est incomplet ou corrompu : il a été supprimé. Réessayez.';
  if ((await packages.digest(path)) !== sha256)
    return 'Le fichier téléchargé est corrompu (empreinte SHA-256 différente) : il a été supprimé.';
  return undefined;
}

function faultOfContent(
  content: PackageContent | undefined,
  manifest: UpdateManifest,
  installation: Installation | undefined,
): string | undefined {
  if (!content) return "Le fichier téléchargé n'est pas une application Android valide.";
  if (content.packageName !== (installation?.packageName ?? applicationId))
    return "Ce fichier n'est pas une version du Marelune : il a été refusé.";
  if (content.versionCode !== manifest.versionCode)
    return 'Le numéro de version du fichier ne correspond pas à la version annoncée : il a été refusé.';
  // An equal version is refused too: with 12 installed, 12 is turned down and 13 goes on.
  if (installation && installation.versionCode >= content.versionCode)
    return 'Cette version est déjà installée ou plus ancienne : rien à installer.';
  const installed = installation?.certificates ?? [];
  const signed = new Set(content.certificates);
  // This must come before the comparisons, since every() is true for an empty list. It also means
  // that a missing installation ends in a refusal here at the latest.
  if (installed.length === 0 || signed.size === 0)
    return `Ce téléphone n'a pas pu lire la signature de la mise à jour : elle n'a pas été installée. Téléchargez-la depuis ${siteAddress}.`;
  // Each installed certificate must be found in the file, which may carry more: A installed and A,
  // B in the file passes, the reverse does not.
  if (!installed.every((certificate) => signed.has(certificate)))
    return "Mise à jour non authentifiée : sa signature ne correspond pas à celle de l'application installée. Elle a été refusée.";
  if (!manifest.certificateDigests.every((certificate) => signed.has(certificate)))
    return 'Mise à jour non authentifiée : son certificat diffère de celui annoncé. Elle a été refusée.';
  // An unknown value on either side lets the file pass: a missing sdk counts as Infinity, a
  // missing minSdk as 0. With sdk 26 and minSdk 29 it is refused.
  if ((installation?.sdk ?? Infinity) < (content.minSdk ?? 0))
    return "Cette version demande une version d'Android plus récente que celle de ce téléphone.";
  return undefined;
}
