import { sharesName } from './labels';

/**
 * Why a phone can't take its account along into another one, by its teacher's name and those of the account's other phones:
 * one of them is somebody else's, who would have the classes of a third teacher, and that one hers. Nobody could part them.
 */
export function sharedAccountText(own: string, others: readonly string[]): string | undefined {
  const other = others.find((name) => own && name && !sharesName(own, name));
  return (
    other &&
    `Ce téléphone partage les classes de ${other}, qui iraient avec lui dans l'autre compte. Réinitialisez-le d'abord, puis tapez un nouveau code.`
  );
}
