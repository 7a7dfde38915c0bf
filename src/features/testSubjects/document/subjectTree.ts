/**
 * A test as the teacher changes it. Whatever can be typed is a text, points included: half a number is no number yet.
 * Nodes are never altered; one that was changed is a new object with the same `id`.
 */
export interface SubjectTest extends TreeNode {
  /** The backend's own name for it, kept as it came; so are `page_eleve`, `origine` and `aide`. */
  readonly cle: string;
  readonly titre: string;
  readonly texte: SubjectText | null;
  /** `lignes`: pupils get a page of dotted lines, the dictated text stands in the answer key. */
  readonly page_eleve: string | null;
  readonly parts: readonly SubjectPart[];
}
/** Of a reading or a dictation; underlined words stand between `__` and `__`. */
export interface SubjectText {
  readonly titre: string;
  readonly texte: string;
  readonly source: string;
}
export interface SubjectPart extends TreeNode {
  readonly titre: string;
  readonly detail: string;
  readonly enonce: string;
  readonly points: string;
  readonly questions: readonly SubjectQuestion[];
}
export interface SubjectQuestion extends TreeNode {
  readonly consigne: string;
  readonly points: string;
  readonly corrige: string;
  readonly elements: readonly SubjectElement[];
  readonly sous_questions: readonly SubjectSubQuestion[];
  readonly origine: string | null;
  /** The bank had no exercise for the lesson: the teacher is expected to write one. */
  readonly a_completer: boolean;
  /** What the teacher should know of it: what to write, or which other lesson it comes from. */
  readonly aide: string;
}
export interface SubjectSubQuestion extends TreeNode {
  readonly consigne: string;
  readonly points: string;
  readonly corrige: string;
  readonly lignes: number;
}
/** What the pupil sees under an instruction. */
export interface SubjectElement extends TreeNode {
  /** One of `elementKinds`, or what only the bank gives: a figure, a frame to draw in (`cadre`). */
  readonly t: string;
  /** The text, or one item on each line; the left column of what is to be linked. */
  readonly text: string;
  /** The right column. */
  readonly right: string;
  /** The path of a figure. */
  readonly f: string;
  /** The number of answer lines; how many of them a frame is as high as. */
  readonly n: number;
}

export interface TreeNode {
  /** Only within the editor. */
  readonly id: string;
}
export type NewId = () => string;

/** In the order in which they are offered. */
export const elementKinds = [
  { value: 'texte', label: 'Texte' },
  { value: 'liste', label: 'Liste (un élément par ligne)' },
  { value: 'cases', label: 'Choix à cocher (un choix par ligne)' },
  { value: 'operations', label: 'Opérations à poser (une par ligne)' },
  { value: 'tableau', label: 'Tableau (cellules séparées par | )' },
  { value: 'relier', label: 'À relier' },
  { value: 'lignes', label: 'Lignes de réponse' },
] as const;

export const newElement = (newId: NewId, t: string): SubjectElement => ({
  id: newId(),
  t,
  text: '',
  right: '',
  f: '',
  n: t === 'lignes' ? newLines : 1,
});
const newLines = 2;
/** Pupils answer below what they are asked, whatever the teacher thinks of last. */
export function withElement(elements: readonly SubjectElement[], added: SubjectElement): readonly SubjectElement[] {
  const lines = added.t === 'lignes' ? elements.length : elements.findLastIndex(({ t }) => t !== 'lignes') + 1;
  return elements.toSpliced(lines, 0, added);
}
export const newSubQuestion = (newId: NewId): SubjectSubQuestion => ({
  id: newId(),
  consigne: '',
  points: '1',
  corrige: '',
  lignes: 1,
});
/** Each part has lines of its own: those that came with a new question would stand above them, empty. */
export const withSubQuestion = (newId: NewId, { elements, sous_questions, origine }: SubjectQuestion) => {
  const isFirst = !origine && sous_questions.length === 0;
  return {
    elements: elements.filter(({ t, n }) => !isFirst || t !== 'lignes' || n !== newLines),
    sous_questions: [...sous_questions, newSubQuestion(newId)],
  };
};
export const newQuestion = (newId: NewId): SubjectQuestion => ({
  id: newId(),
  consigne: '',
  points: '0',
  corrige: '',
  elements: [newElement(newId, 'lignes')],
  sous_questions: [],
  origine: null,
  a_completer: false,
  aide: '',
});
export const newPart = (newId: NewId): SubjectPart => ({
  id: newId(),
  titre: 'NOUVELLE PARTIE',
  detail: '',
  enonce: '',
  points: '0',
  questions: [newQuestion(newId)],
});
export const copyOfQuestion = (newId: NewId, question: SubjectQuestion): SubjectQuestion => ({
  ...question,
  id: newId(),
  elements: question.elements.map((element) => ({ ...element, id: newId() })),
  sous_questions: question.sous_questions.map((part) => ({ ...part, id: newId() })),
});

/** The list with one item in another place. */
export function moved<T>(items: readonly T[], from: number, to: number): readonly T[] {
  const item = items[from];
  return item === undefined || from === to ? items : items.toSpliced(from, 1).toSpliced(to, 0, item);
}

const branches = ['parts', 'questions', 'elements', 'sous_questions'] as const;

/**
 * Puts others in the place of the node of that `id`, wherever it lies: none removes it. What does not hold it stays the
 * same object, so that it need not be drawn again.
 */
export function replaceNode<T extends TreeNode>(
  nodes: readonly T[],
  id: string,
  replace: (node: TreeNode) => readonly TreeNode[],
): readonly T[] {
  const place = nodes.findIndex((node) => node.id === id);
  if (place >= 0) return nodes.toSpliced(place, 1, ...(replace(nodes[place]!) as T[]));
  for (const [index, node] of nodes.entries()) {
    const inner = node as Partial<Record<(typeof branches)[number], readonly TreeNode[]>>;
    for (const branch of branches) {
      const before = inner[branch];
      const after = before && replaceNode(before, id, replace);
      if (after !== before) return nodes.with(index, { ...node, [branch]: after });
    }
  }
  return nodes;
}

/** The parts of the same test where a question may go. */
export const otherParts = (tests: readonly SubjectTest[], question: SubjectQuestion): readonly SubjectPart[] => {
  const holds = (part: SubjectPart) => part.questions.some(({ id }) => id === question.id);
  return tests.find(({ parts }) => parts.some(holds))?.parts.filter((part) => !holds(part)) ?? [];
};

/** Of a part of a question: a) to z), then from a) again. */
export const letterAt = (index: number): string => `${String.fromCharCode(97 + (index % 26))})`;
