import { UsersRound } from 'lucide';
import type { ComponentProps, ReactNode } from 'react';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { EmptyState } from '../../../ui/states/EmptyState';
import { pupilInitials, PupilRow } from '../../pupils';
import type { ClassPupil } from './moduleContext';

interface PupilListProps extends Pick<ComponentProps<typeof PupilRow>, 'onTap' | 'action'> {
  label?: string;
  pupils: readonly ClassPupil[];
  /** Below the name. */
  lineOf: (pupilId: string) => ReactNode;
}

/** The pupils of the class, with what the screen knows of each. */
export const PupilList = ({ label = 'Élèves', pupils, lineOf, ...taps }: PupilListProps) =>
  pupils.length === 0 ? (
    <EmptyState icon={UsersRound} message="Aucun élève dans cette classe." />
  ) : (
    <SurfaceCard padding="2px 8px">
      <ul aria-label={label}>
        {pupils.map(({ id, name, record }) => (
          <PupilRow key={id} pupil={record} name={name} line={lineOf(id)} initials={pupilInitials(record)} {...taps} />
        ))}
      </ul>
    </SurfaceCard>
  );
