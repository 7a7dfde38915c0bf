/*
 * Lists the verbs of one group with their count, and passes a tapped verb or the wish to close on
 * to the parent.
 */
import { useMemo } from 'react';
import { TextButton } from '../../ui/TextButton';
import { WordRows } from '../words';
import type { ConjugationEngine, VerbGroup } from './conjugator';
import css from './GroupPage.module.css';
import { groupLabel } from './lines';

interface GroupPageProps {
  group: VerbGroup;
  conjugator: ConjugationEngine;
  onOpen: (verb: string) => void;
  onClose: () => void;
}

export function GroupPage({ group, conjugator, onOpen, onClose }: GroupPageProps) {
  // Kept until the group or engine changes: `groupOf` runs for every verb, and builds the present
  // tense of those in -ir.
  const verbs = useMemo(
    () => conjugator.allVerbs.filter((verb) => conjugator.groupOf(verb) === group),
    [conjugator, group],
  );
  return (
    <>
      <div className={css.header}>
        <h2 className={css.title}>
          Verbes du {groupLabel(group)} ({verbs.length})
        </h2>
        <TextButton label="Fermer" onTap={onClose} />
      </div>
      <WordRows words={verbs} onOpen={onOpen} />
    </>
  );
}
