import { counted } from '../../../core/numbers';
import { isJsonMap } from '../../../data/json';
import type { Lesson, List, SourceText } from '../programme/programme';
import { splitSourceItems, sourceTitle, stripLeadingBullet } from '../programme/sourceText';

/** `Compétence 2 : Explorer le monde` gives `2 – Explorer le monde`; `word` is the pattern of its first word. */
export function numberedHeading(value: SourceText, word: string): string {
  const text = sourceTitle(value);
  const [start, number] = new RegExp(`^${word}\\s*(\\d+)?\\s*:?\\s*`, 'i').exec(text) ?? [''];
  const rest = text.slice(start.length);
  return number ? `${number} – ${rest}` : rest;
}

/** What the programme expects of a lesson, each item once. */
export function lessonExpectations(lesson: Lesson, key: 'habiletes_source' | 'contenus_source'): string[] {
  const items = (lesson.attendus_colonnes_logiques ?? [])
    .flatMap((expected) => expected[key] ?? [])
    .flatMap((text) => splitSourceItems(text).map(stripLeadingBullet));
  return [...new Set(items.filter(Boolean))];
}

/** `3 séances (programme : 4)`: the second number where the programme announces another one than it names. */
export function sessionCountText(count: number, announced: Lesson['nombre_seances_programme']): string {
  const number = /^\s*\d+\s*$/.test(String(announced)) ? Number(announced) : count;
  return `${counted(count, 'séance')}${number === count ? '' : ` (programme : ${number})`}`;
}

/** A row of a printed table in one line, without its empty cells. */
export const progressionLine = (row: List<SourceText>): string =>
  (row ?? [])
    .filter((cell) => cell !== 'None')
    .map(sourceTitle)
    .filter(Boolean)
    .join(' · ');

interface ProgrammeDocument {
  readonly id: string;
  readonly titre: string;
  readonly document_canonique_id?: string;
}
/** Not a copy of another one. */
export const isCanonicalDocument = ({ id, document_canonique_id }: ProgrammeDocument): boolean =>
  !document_canonique_id || document_canonique_id === id;

/** The titles of the documents that are referred to, with their pages: `Programme éducatif, p. 5, 7, 12`. */
export function documentReferences(documents: readonly ProgrammeDocument[], references: unknown): string {
  const byId = new Map(documents.map((document) => [document.id, document]));
  const pagesOf = new Map<string, Set<number>>();
  for (const reference of Array.isArray(references) ? references : [references]) {
    if (!isJsonMap(reference)) continue;
    const id = String(reference['document_id']);
    const document = byId.get(id);
    const title = (byId.get(document?.document_canonique_id ?? id) ?? document)?.titre ?? id;
    const shown = title.replace(
      'Programmes éducatifs et guides d’exécution - Maternelle ',
      'Programme éducatif et guide d’exécution, ',
    );
    const pages = pagesOf.get(shown) ?? new Set();
    const page = String(reference['page_pdf']).trim();
    pagesOf.set(shown, /^\d+$/.test(page) ? pages.add(Number(page)) : pages);
  }
  return [...pagesOf]
    .map(([title, pages]) =>
      pages.size > 0 ? `${title}, p. ${[...pages].sort((one, other) => one - other).join(', ')}` : title,
    )
    .join(' ; ');
}
