/*
 * Lists the pupils of a class in a card, each with a line supplied by the calling screen, or
 * offers the empty state when there are none.
 */
import type { ComponentProps, ReactNode } from 'react';
import { useApp } from '../../../app';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { pupilInitials, PupilRow } from '../../pupils';
import { NoPupils } from '../../schools';
import type { ModuleContext } from './moduleContext';
import { readPupils } from './openModule';

/**
 * `onTap` and `action` are passed unchanged to each row, so their types follow those of
 * `PupilRow`.
 */
interface PupilListProps extends Pick<ComponentProps<typeof PupilRow>, 'onTap' | 'action'> {
  label?: string;
  context: ModuleContext;
  /** Below the name. */
  lineOf: (pupilId: string) => ReactNode;
}

/** The pupils of the class, with what the screen knows of each. */
export function PupilList({ label = 'Élèves', context, lineOf, ...taps }: PupilListProps) {
  const app = useApp();
  const { place, pupils } = context;
  // On return from the empty state the pupils are read again, because `readPupils` fills the one
  // array that all screens of the module share.
  return pupils.length === 0 ? (
    <NoPupils classId={place.classroom_id} onReturn={() => readPupils(app, context).catch(console.warn)} />
  ) : (
    <SurfaceCard padding="2px 8px">
      <ul aria-label={label}>
        {pupils.map(({ id, name, record }) => (
          <PupilRow key={id} pupil={record} name={name} line={lineOf(id)} initials={pupilInitials(record)} {...taps} />
        ))}
      </ul>
    </SurfaceCard>
  );
}
