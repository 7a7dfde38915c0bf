/*
 * Keeps the proof in two places, the texts as begun work and the photo through `useBegunPhoto`,
 * and joins them into one entry. `change` sends each edit to the right one; `forget` clears both.
 */
import { useMemo, useState } from 'react';
import { useApp } from '../../../app';
import { BegunWork } from '../../../data/begunWork';
import { useBegunPhoto } from '../../../ui/useBegunPhoto';
import { useBegunWork } from '../../../ui/useBegunWork';
import { emptyProof, isRoleProofKind, type RoleProofEntry } from './roleProof';

/** The proof as it is entered, there again where the phone ended the application. */
export function useRoleProof() {
  const { platform } = useApp();
  const [begun] = useState(() => new BegunWork(platform, 'preuve_directeur_commencee'));
  const [texts, setTexts] = useState<Omit<RoleProofEntry, 'photo'>>(() => {
    // A stored kind that is not known drops the other stored texts too.
    const { kind, ...typed } = begun.readTexts() ?? {};
    return typed && isRoleProofKind(kind) ? { ...emptyProof, ...typed, kind } : emptyProof;
  });
  const { photo, address, choose, forget } = useBegunPhoto(platform.files, 'preuve_directeur');
  useBegunWork(begun, texts !== emptyProof && texts);
  // The same object is kept until a part changes, as the screens pass it to `useSending` in a
  // list.
  const proof = useMemo(() => ({ ...texts, photo }), [texts, photo]);
  return {
    proof,
    address,
    isBegun: texts !== emptyProof || photo !== undefined,
    change: ({ photo: chosen, ...changes }: Partial<RoleProofEntry>) => {
      // A photo goes alone: other changes in the same call are not applied.
      if (chosen) choose(chosen);
      else setTexts({ ...texts, ...changes });
    },
    forget: () => {
      begun.forget();
      forget();
    },
  };
}
