/** Made of the dictionary's file by `scripts/dictionaryParts.mjs`. */
declare module 'virtual:dictionary' {
  export interface DictionaryEntry {
    readonly nature?: string;
    readonly genre?: string;
    readonly definitions?: readonly string[];
    readonly exemples?: readonly string[];
    readonly synonymes?: readonly string[];
    readonly contraires?: readonly string[];
    readonly famille?: readonly string[];
  }
  /** One a line, in their order. */
  export const words: string;
  /** `nom, masculin` */
  export const natures: readonly string[];
  /** A letter for each word: `A` for the first of `natures`. */
  export const natureOfWords: string;
  export const entriesInPart: number;
  export const parts: readonly (() => Promise<{ default: Readonly<Record<string, DictionaryEntry>> }>)[];
}
