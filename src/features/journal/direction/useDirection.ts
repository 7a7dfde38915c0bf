import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PrimaryLevel } from '../../../core/levels';
import { useLoaded } from '../../../ui/states/useLoaded';
import { listDirectionAttachments, type DirectionAttachment } from './attachments';
import type { JournalSubmission } from './submission';
import { journalSubmissions } from './submissions';

interface DirectionOptions {
  readonly schoolClass: ActiveClass;
  readonly level: PrimaryLevel;
  readonly week: number | undefined;
  /** Another class is chosen: what was sent of its week follows. */
  readonly onChoose: () => void;
  /** What it has of that week; not after a sending, when the phone has the newest text. */
  readonly onReceived: (sent: JournalSubmission) => void;
}
export interface DirectionLink {
  readonly classes: readonly DirectionAttachment[];
  /** The one whose week is shown; nothing where no class of the level belongs to a direction. */
  readonly chosen: DirectionAttachment | undefined;
  readonly choose: (id: string) => void;
  readonly sent: JournalSubmission | undefined;
  /** It is not known yet whether the week was sent. */
  readonly asking: boolean;
  /** Nor can it be known now. */
  readonly unknown: boolean;
  /** Asks again how the week stands, after it was sent. */
  readonly reload: () => void;
}

/** The direction that a class belongs to, and where the week shown stands with it. */
export function useDirection({ schoolClass, level, week, onChoose, onReceived }: DirectionOptions): DirectionLink {
  const app = useApp();
  const { schoolYear } = schoolClass;
  const { value: classes = [] } = useLoaded(() => listDirectionAttachments(app, { level, schoolYear }), {
    kept: () => listDirectionAttachments(app, { level, schoolYear }, { kept: true }),
    subject: `${level}|${schoolYear}`,
    revision: week,
    tellsFailure: true, // whoever has no direction hears nothing of it
  });
  const [wanted, setWanted] = useState<string>();
  const chosen =
    classes.find(({ id }) => id === wanted) ??
    classes.find(({ classId }) => classId === schoolClass.classId) ??
    classes[0];
  const question = chosen && week !== undefined ? `${chosen.id}|${week}` : undefined;
  const submissions = app.service(journalSubmissions);
  const { value, loading, failure, retry } = useLoaded(
    question === undefined ? undefined : async () => ({ sent: await submissions.load(chosen!.id, week!) }),
    {
      async kept() {
        const sent = question === undefined ? undefined : await submissions.kept(chosen!.id, week!);
        return sent && { sent };
      },
      subject: question,
      tellsFailure: true,
    },
  );

  /** The week that was sent from here: the phone has its newest text. */
  const sentHere = useRef<string | undefined>(undefined);
  const receive = useEffectEvent(() => {
    if (sentHere.current !== question) sentHere.current = undefined;
    if (value?.sent && !sentHere.current) onReceived(value.sent);
  });
  useLayoutEffect(() => receive(), [question, value]);

  const choose = (id: string) => {
    onChoose();
    setWanted(id);
  };
  return {
    ...{ classes, chosen, choose, sent: value?.sent },
    asking: loading,
    unknown: failure !== undefined && !value,
    reload() {
      sentHere.current = question;
      void retry({ changed: true });
    },
  };
}
