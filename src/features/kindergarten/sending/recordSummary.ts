/*
 * Turns a record into lines of plain text, so that two versions can be read side by side. A record
 * with a "contenu" map is treated as a sheet, with its corrections applied first; any other is
 * read field by field.
 */
import { isJsonMap, listIn, mapIn, textOf, type JsonMap } from '../../../data/json';
import { applyCorrections } from '../../sheets';
import { appreciationLabel } from '../observations/observation';
import { dayText } from '../recordTexts';

/**
 * The order here is the order of the lines. Fields not named here, such as "niveau", stay out of
 * the summary.
 */
const shownTexts = [
  ...['date', 'titre', 'libelle', 'texte', 'critere', 'fait_observe', 'contexte', 'aide'],
  ...['appreciation', 'commentaire'],
];

/** What a record says, for a teacher who compares two versions of it. */
export function recordSummary(donnees: JsonMap | undefined): string {
  if (!donnees) return 'Contenu indisponible';
  const { contenu, modifications } = donnees;
  const lines = isJsonMap(contenu)
    ? sheetLines(contenu, mapIn(modifications))
    : shownTexts.map((name) => asShown(name, textOf(donnees[name]) ?? '')).filter((text) => text.trim());
  return lines.join('\n');
}

function asShown(name: string, text: string): string {
  if (name === 'date') return dayText(text);
  // An appreciation without a label is shown as it was stored.
  return (name === 'appreciation' && appreciationLabel(text)) || text;
}

function sheetLines(sheet: JsonMap, corrections: JsonMap): string[] {
  const { en_tete, deroulement } = applyCorrections(sheet, corrections);
  const text = (map: unknown, name: string) => (isJsonMap(map) ? (textOf(map[name]) ?? '') : '');
  const steps = listIn(deroulement);
  return [
    text(en_tete, 'Position'),
    text(en_tete, 'Seance'),
    ...steps.map((line: unknown) => `${text(line, 'consigne')}\n${text(line, 'production')}`),
  ];
}
