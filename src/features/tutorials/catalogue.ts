import { listIn, mapIn, mapsIn, textOf, type JsonMap } from '../../data/json';

export interface TutorialGroup {
  readonly id: string;
  readonly titre: string;
}
/** In parts of the picture's width and height. */
export interface Zone {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}
export interface TutorialStep {
  /** Names the picture of the step: `assets/tutoriels/<capture>.webp`. */
  readonly capture: string;
  readonly titre: string;
  readonly texte: string;
  /** What the finger touches on it. */
  readonly zone?: Zone;
}
export interface Tutorial {
  readonly id: string;
  readonly groupe: string;
  readonly titre: string;
  readonly accroche: string;
  readonly duree: string;
  /** The short name of the page that it presents. */
  readonly destination?: string;
  /** The screens whose use shows that the teacher knows the function. */
  readonly ecrans: readonly string[];
  readonly etapes: readonly TutorialStep[];
  /** About what a kindergarten class has not: marks, tests, dictations. */
  readonly onlyPrimary: boolean;
}
export interface Catalogue {
  readonly groups: readonly TutorialGroup[];
  readonly tutorials: readonly Tutorial[];
}

/** What lacks a text that it needs, or has no step, is left out. */
export function readCatalogue(file: unknown): Catalogue {
  const { groupes, tutoriels } = mapIn(file);
  return {
    groups: mapsIn(groupes).flatMap(({ id, titre }) =>
      typeof id === 'string' && typeof titre === 'string' ? { id, titre } : [],
    ),
    tutorials: mapsIn(tutoriels).flatMap((item) => readTutorial(item) ?? []),
  };
}

function readTutorial(item: JsonMap): Tutorial | undefined {
  const { id, groupe, titre, destination, ecrans } = item;
  const etapes = mapsIn(item['etapes']).flatMap((step) => readStep(step) ?? []);
  if (typeof id !== 'string' || typeof groupe !== 'string' || typeof titre !== 'string' || !etapes.length)
    return undefined;
  return {
    id,
    groupe,
    titre,
    accroche: textOf(item['accroche']) ?? '',
    duree: textOf(item['duree']) ?? '',
    ...(typeof destination === 'string' && { destination }),
    ecrans: listIn(ecrans).map(String),
    etapes,
    onlyPrimary: item['primaire'] === true,
  };
}

function readStep({ capture, titre, texte, zone }: JsonMap): TutorialStep | undefined {
  if (typeof capture !== 'string' || typeof titre !== 'string' || typeof texte !== 'string') return undefined;
  return { capture, titre, texte, ...readZone(zone) };
}

/** Stored as its left and top edges, its width and its height. */
function readZone(value: unknown): { zone?: Zone } {
  if (!Array.isArray(value) || value.length !== 4 || !value.every(Number.isFinite)) return {};
  const [left, top, width, height] = value as [number, number, number, number];
  return { zone: { left, top, right: left + width, bottom: top + height } };
}
