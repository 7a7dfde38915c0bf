import { useEffect, useEffectEvent, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PrimaryLevel } from '../../../core/levels';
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
  /** Asks again how the week stands, after it was sent. */
  readonly reload: () => void;
}

/** The direction that a class belongs to, and where the week shown stands with it. */
export function useDirection({ schoolClass, level, week, onChoose, onReceived }: DirectionOptions): DirectionLink {
  const app = useApp();
  const { schoolYear } = schoolClass;
  const [classes, setClasses] = useState<readonly DirectionAttachment[]>([]);
  const [wanted, setWanted] = useState<string>();
  const [answer, setAnswer] = useState<{ of: string; sent: JournalSubmission | undefined }>();
  const [attempt, setAttempt] = useState(0);
  const chosen =
    classes.find(({ id }) => id === wanted) ??
    classes.find(({ classId }) => classId === schoolClass.classId) ??
    classes[0];
  const question = chosen && week !== undefined ? `${chosen.id}|${week}` : undefined;

  useEffect(() => {
    let current = true;
    // What is known of the attachments holds until something newer is.
    listDirectionAttachments(app, { level, schoolYear }).then((found) => current && setClasses(found), console.warn);
    return () => void (current = false);
  }, [app, level, schoolYear, week]);

  const choose = (id: string) => {
    onChoose();
    setWanted(id);
  };
  const ask = useEffectEvent(() => app.service(journalSubmissions).load(chosen!.id, week!));
  const receive = useEffectEvent((sent: JournalSubmission | undefined) => {
    setAnswer({ of: question!, sent });
    if (sent && answer?.of !== question) onReceived(sent);
  });
  useEffect(() => {
    if (!question) return;
    let current = true;
    void ask().then((sent) => current && receive(sent));
    return () => void (current = false);
  }, [question, attempt]);

  const known = answer?.of === question;
  return {
    ...{ classes, chosen, choose, sent: known ? answer?.sent : undefined },
    asking: question !== undefined && !known,
    reload: () => setAttempt((count) => count + 1),
  };
}
