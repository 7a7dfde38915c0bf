/*
 * Draws one class as a card with its level, title, line of figures and, unless it is of another
 * year, its sync status and last contact. The wording and the choice of what may be shown come
 * from `classTexts`; whether the class opens is left to the parent, through `onTap`.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassEntry } from '../../../core/directorAnswers';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { dateTimeLabel } from '../../direction';
import { SyncStatusChip } from '../shared/SyncStatusChip';
import { classLine, classTitle, showsContact } from './classTexts';
import css from './classes.module.css';

/** A class of the school; without `onTap` it can't be opened. */
export const AttachedClassCard = ({
  entry,
  onTap,
}: {
  entry: Received<ClassEntry>;
  /**
   * An explicit undefined counts as absent: `TapArea` then gets no such prop at all, and the
   * chevron is left out.
   */
  onTap?: (() => void) | undefined;
}) => (
  <SurfaceCard padding={0}>
    <TapArea {...(onTap && { onTap })} testId={`classe_${entry.rattachement_id}`}>
      <span className={css.row}>
        <span className={css.badge}>{entry.niveau ?? '?'}</span>
        <span className={css.texts}>
          <strong className={css.name}>{classTitle(entry)}</strong>
          <span className="body-text">{frenchSpaces(classLine(entry))}</span>
          {showsContact(entry) && (
            <span className={css.contact}>
              <SyncStatusChip status={entry.statut_synchro} />
              {entry.dernier_contact && frenchSpaces(`Dernier contact : ${dateTimeLabel(entry.dernier_contact)}`)}
            </span>
          )}
        </span>
        {onTap && <ChevronIcon />}
      </span>
    </TapArea>
  </SurfaceCard>
);
