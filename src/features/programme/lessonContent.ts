export interface LessonContent {
  readonly lessons: readonly string[];
  /** Pages of textbooks: `LE p. 12`. */
  readonly references: readonly string[];
}

const reference = /^(LE|MCQ|Livret)(\s|$)/;
const laterReference = /(?<!\s)\s+(?=(LE|MCQ|Livret)\s+[pP]\b)/;
const furtherPage = /^[pP]\.?\s*\d/;

/** Tells the lessons of an entry from the pages of its textbooks; lines that a narrow column broke are joined again. */
export function parseLessonContent(content: string): LessonContent {
  const lessons: string[] = [];
  const references: string[] = [];
  for (const piece of content.split(/\r?\n/).flatMap(piecesOf)) {
    if (reference.test(piece)) references.push(piece.replaceAll('P.', 'p.'));
    else if (furtherPage.test(piece) && references.length > 0) references.push(`${references.pop()} ${piece}`);
    else if (/^[-•]./.test(piece)) lessons.push(piece.replace(/^[-•\s]+/, ''));
    else lessons.push(joined(lessons.pop(), piece));
  }
  return {
    lessons,
    references: references
      .flatMap((text) => text.split(/(?<!\s)\s+(?=(?:MCQ|Livret)\b)/))
      .map((text) => text.trim())
      .filter((text) => /\d/.test(text)),
  };
}

function piecesOf(text: string): string[] {
  const line = text.trim().replace(/^[-•]\s*(?=(LE|MCQ|Livret)\s)/, '');
  const at = reference.test(line) ? -1 : line.search(laterReference);
  return (at < 0 ? [line] : [line.slice(0, at), line.slice(at)]).map((piece) => piece.trim()).filter(Boolean);
}

/** A word cut at its hyphen goes on without a blank. */
const joined = (lesson: string | undefined, next: string): string =>
  lesson === undefined ? next : /[A-Za-zÀ-ÿ]-$/.test(lesson) ? lesson + next : `${lesson} ${next}`;
