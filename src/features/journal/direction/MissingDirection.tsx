/*
 * Chooses between no notice, a notice of waiting and an offer to attach the class, from the
 * teacher's state with the direction. Nothing is shown while that state is unknown, so the offer
 * does not appear before the backend or the kept answer has told where the class belongs.
 * Attaching ends with `askAgain`, which refreshes the state that `direction` brings in.
 */
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';
import { attachClass, missingDirection } from '../../direction';
import type { DirectionLink } from './useDirection';

interface MissingDirectionProps {
  direction: DirectionLink;
  schoolClass: ActiveClass;
}

/** Why the week can't be sent, to a teacher who has sent the journals of another class: each new one is attached again. */
export function MissingDirection({ direction: { state, askAgain }, schoolClass }: MissingDirectionProps) {
  const app = useApp();
  const { classId, name, schoolYear } = schoolClass;
  const missing = state && missingDirection(state, classId);
  if (!missing) return null;
  if (missing.asked)
    return (
      <NoticeCard
        tone="attente"
        message={`« ${missing.asked.etablissement ?? 'La direction'} » n'a pas encore confirmé votre classe ${name} : son journal pourra lui être envoyé ensuite.`}
      />
    );
  return (
    <NoticeCard
      tone="neutre"
      message={`Pour envoyer ce journal à la direction, rattachez votre classe ${name} ${schoolYear} à son établissement.`}
      action={
        <TextButton
          label="Rattacher la classe"
          onTap={async () => {
            // The state is asked for again only once the class was attached; a teacher who gives
            // up causes no further request.
            if (await attachClass(app, state, classId)) await askAgain();
          }}
          testId="rattacher_classe_journal"
        />
      }
    />
  );
}
