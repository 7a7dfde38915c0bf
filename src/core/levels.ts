/** The primary levels in school order, then the kindergarten's. */
export const primaryLevels = ['CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2'] as const;
export const kindergartenLevels = ['PS', 'MS', 'GS'] as const;

export type PrimaryLevel = (typeof primaryLevels)[number];
export type KindergartenLevel = (typeof kindergartenLevels)[number];
export type Level = PrimaryLevel | KindergartenLevel;

/** From the youngest pupils to the oldest: the order of every choice of a level. */
export const levels = [...kindergartenLevels, ...primaryLevels] as const;

export const isLevel = (level: unknown): level is Level => (levels as readonly unknown[]).includes(level);

/** The level of a class record; where it has none, the one that its name begins with: `CM1 A`, but not `CM1A`. */
export function classLevelOf({ niveau, nom }: { niveau?: unknown; nom?: unknown }): Level | undefined {
  const [level, name] = [niveau, nom].map((text) => (typeof text === 'string' ? text.trim().toUpperCase() : ''));
  if (isLevel(level)) return level;
  return levels.find((known) => name === known || name!.startsWith(`${known} `));
}

/** Every level that the name of a class tells: two for a joined one, `CE1/CE2`, `CM 1-2`. */
export function levelsNamed(name: string): readonly Level[] {
  const text = name.toUpperCase();
  const named = levels.filter((level) => new RegExp(`(?<![A-Z])${level.replace(/\d/, '\\s*$&')}(?!\\d)`).test(text));
  const [, cycle, ...steps] = /\b(CP|CE|CM)\s*([12])\s*(?:\/|-|\+|&|ET)\s*([12])\b/.exec(text) ?? [];
  return levels.filter((level) => named.includes(level) || steps.some((step) => `${cycle}${step}` === level));
}

/** The first level named anywhere in a text: `Classe CE 1` gives `CE1`; the kindergarten's come first. */
export function parseLevelFromClassName(name: string | undefined | null): Level | undefined {
  const text = name?.trim().toUpperCase() ?? '';
  const [level] = /\b(PS|MS|GS)\b/.exec(text) ?? /(CP|CE|CM)\s*([12])/.exec(text) ?? [];
  return level?.replace(/\s/g, '') as Level | undefined;
}

/** `CP2 — Les lions`, but `CP2 A`: most names of classes tell the level themselves. */
export function nameWithLevel(name: string | undefined | null, level: string | undefined | null): string {
  const isTold = !level || parseLevelFromClassName(name) === level;
  return isTold ? (name ?? '') : `${level} — ${name}`;
}

export const isPrimaryLevel = (level: string | undefined | null): level is PrimaryLevel =>
  (primaryLevels as readonly (string | undefined | null)[]).includes(level);

export const isKindergartenLevel = (level: string | undefined | null): boolean =>
  (kindergartenLevels as readonly string[]).includes((level ?? '').trim().toUpperCase());

/** `du CP1`, but `de la GS`: a section is feminine. */
export const ofLevel = (level: string): string => `${isKindergartenLevel(level) ? 'de la' : 'du'} ${level}`;

/** CP1 and CP2: each subject counts once, averages are out of 10. */
export const isPreparatoryLevel = (level: string | undefined | null): boolean => level === 'CP1' || level === 'CP2';
