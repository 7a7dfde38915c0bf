/** `octobre` gives `Octobre`. */
export const capitalizeFirst = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

/** `ÉCOLE DU-CENTRE` gives `École Du-Centre`; a name that holds a small letter is only trimmed. */
export function capitaliseAllCapsName(name: string): string {
  const trimmed = name.trim();
  if (trimmed !== trimmed.toUpperCase()) return trimmed;
  let atStart = true;
  return Array.from(trimmed, (character) => {
    const lower = character.toLowerCase();
    if (lower === character.toUpperCase()) {
      atStart = true;
      return character;
    }
    const written = atStart ? character : lower;
    atStart = false;
    return written;
  }).join('');
}

/** `aya marie-josée` gives `Aya Marie-Josée`; a name with a capital of its own stays as it was typed. */
export const capitaliseSmallName = (name: string): string =>
  name === name.toLocaleLowerCase('fr')
    ? name.replace(/(?<![\p{L}\p{M}])\p{L}/gu, (letter) => letter.toLocaleUpperCase('fr'))
    : name;
