import type { Mark } from '../../../core/classResults';

export type GivenMark = Mark & { readonly note_obtenue: number };

/**
 * Two phones may have marked one child under two entries. The marks that the entry which stays lacks; nothing where the two
 * have different ones in one place, of which only the teacher knows the right one.
 */
export function marksToPass(own: readonly GivenMark[], kept: readonly GivenMark[]): readonly GivenMark[] | undefined {
  const known = (mark: Mark) =>
    kept.find((other) => other.type_evaluation === mark.type_evaluation && other.discipline === mark.discipline);
  const isOther = (mark: Mark) => {
    const there = known(mark);
    return there && (there.note_obtenue !== mark.note_obtenue || there.bareme !== mark.bareme);
  };
  return own.some(isOther) ? undefined : own.filter((mark) => !known(mark));
}
