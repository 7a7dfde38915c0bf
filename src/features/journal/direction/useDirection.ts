import { useEffectEvent, useLayoutEffect } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { useNotifier } from '../../../ui/navigator';
import { useLoaded } from '../../../ui/states/useLoaded';
import { directionOfClass, directorStatus, type ClassDirection, type DirectorState } from '../../direction';
import type { JournalSubmission } from './submission';
import { journalSubmissions } from './submissions';

interface DirectionOptions {
  readonly schoolClass: ActiveClass;
  readonly week: number | undefined;
  /** What it has of that week. */
  readonly onReceived: (sent: JournalSubmission) => void;
}
export interface DirectionLink {
  /** What the backend tells of the teacher's classes in schools; nothing while that is not known. */
  readonly state: DirectorState | undefined;
  /** Nothing where the class belongs to no direction. */
  readonly attached: ClassDirection | undefined;
  readonly sent: JournalSubmission | undefined;
  /** It is not known yet whether the week was sent. */
  readonly asking: boolean;
  /** Nor can it be known now. */
  readonly unknown: boolean;
  /** Asks again how the week stands, after it was sent. */
  readonly reload: () => void;
  /** Asks again to which school the class belongs. */
  readonly askAgain: () => Promise<void>;
}

/** The direction that a class belongs to, and where the week shown stands with it. */
export function useDirection({ schoolClass: { classId }, week, onReceived }: DirectionOptions): DirectionLink {
  const app = useApp();
  const status = app.service(directorStatus);
  // While the account was open on another phone, that one may have sent the week.
  const elsewhere = useNotifier(app.session.sessionElsewhere);
  const { value: known, retry: askAgain } = useLoaded(() => status.fetchState(), {
    kept: () => status.keptState(),
    revision: week,
    tellsFailure: true, // whoever has no direction hears nothing of it
  });
  const attached = directionOfClass(known?.data, classId);
  const question = attached && week !== undefined ? `${attached.id}|${week}` : undefined;
  const submissions = app.service(journalSubmissions);
  const { value, loading, failure, retry } = useLoaded(
    question === undefined ? undefined : async () => ({ sent: await submissions.load(attached!.id, week!) }),
    {
      async kept() {
        const sent = question === undefined ? undefined : await submissions.kept(attached!.id, week!);
        return sent && { sent };
      },
      subject: question,
      revision: elsewhere,
      tellsFailure: true,
    },
  );

  const receive = useEffectEvent(() => {
    if (value?.sent) onReceived(value.sent);
  });
  useLayoutEffect(() => receive(), [question, value]);

  return {
    ...{ state: known?.data, attached, sent: value?.sent },
    asking: loading,
    unknown: failure !== undefined && !value,
    reload() {
      void retry({ changed: true });
      void askAgain(); // it names the weeks that are to be revised
    },
    askAgain: () => askAgain(),
  };
}
