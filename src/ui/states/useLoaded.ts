import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { AppError } from '../../core/errors';
import { isConnectionFailure, networkErrorMessage } from '../../core/failureMessages';
import { newest } from '../../core/newest';
import { useRoute } from '../navigation/useRoute';
import { useAskAgain } from './useAskAgain';

interface Reading<T> {
  /**
   * What the phone holds: shown until the answer is there, and in its place where none comes. It is asked at once, and
   * again with `late` when no answer has come soon: what looks so different that it would flash waits for that, once.
   */
  readonly kept?: (late: boolean) => T | undefined | Promise<T | undefined>;
  /** `kept` only repeats an earlier answer, which a refusal ends. */
  readonly copied?: boolean;
  /** Another one is read anew: what came for the one before is not shown. */
  readonly subject?: unknown;
  /** Read again after each change. */
  readonly revision?: unknown;
  /** Words a failure, where the usual sentence is not the right one; `shown`: an older value stays in sight. */
  readonly reasonOf?: (failure: unknown, shown: boolean) => string;
  /** The screen shows `failure` above an older value; else a short message tells it. */
  readonly tellsFailure?: boolean;
}

interface Again {
  /** What is shown lacks something that was typed here: what the phone holds takes its place at once. */
  readonly changed?: boolean;
  /** Told in place of the reason where it fails. */
  readonly failed?: string;
}

export interface Loaded<T> {
  /** Nothing until it is there, and where it can't be had. */
  readonly value?: T | undefined;
  /** Why it can't be had, or can't be had anew, ready to show. */
  readonly failure?: string | undefined;
  /** There is nothing to show yet. */
  readonly loading: boolean;
  /** An answer is awaited, whether something is shown or not. */
  readonly asking: boolean;
  /** No answer came: the value is what the phone holds. */
  readonly fromPhone: boolean;
  /** Asks again; what is shown stays until the answer is there. Nobody needs to wait for it. */
  readonly retry: (again?: Again) => Promise<void>;
}

interface Shown<T> {
  readonly subject: unknown;
  readonly value?: T | undefined;
  readonly failure?: string;
  readonly silent?: boolean;
  /** An answer is awaited. */
  readonly asking?: boolean;
}

/** An answer within this time spares the teacher what is only known on the phone. */
const soon = 400;
/** A phone whose network is there and silent is not told when it speaks again. */
const askedAgainAfter = 30_000;

/**
 * What a screen reads when it opens: what the phone holds at once, what `load` answers in its place as soon as it comes;
 * nothing as long as there is no `load`. After a failure it asks again by itself once there is a network, or the account is
 * open here again.
 */
export function useLoaded<T>(load: (() => Promise<T>) | undefined, reading: Reading<T> = {}): Loaded<T> {
  const { kept, copied = false, subject, revision, reasonOf = networkErrorMessage, tellsFailure } = reading;
  const { navigator, showTimedMessage } = useRoute();
  const { clock } = navigator.phone;
  const [begin] = useState(newest);
  const [first] = useState(() => kept?.(false));
  const opening = useRef(first); // not asked twice: it may take as long as all the rest of the opening
  const [last, setLast] = useState<Shown<T> | undefined>(() =>
    first === undefined || first instanceof Promise ? undefined : { subject, value: first, asking: true },
  );
  const ofSubject = (one: Shown<T> | undefined) => (one && one.subject === subject ? one : undefined);
  const shown = ofSubject(last);
  const readKept = async (late: boolean) => {
    try {
      return await ((!late && opening.current) || kept?.(late));
    } catch (failure) {
      console.warn(failure); // the answer may still come
      return undefined;
    }
  };

  const ask = ({ changed = false, failed }: Again = {}, wanted = false): Promise<void> => {
    const isNewest = begin();
    const answer = load?.();
    if (!answer) return Promise.resolve();
    let answered = false;
    let cameLate = false;
    const showKept = (late: boolean) =>
      readKept(late).then((value) => {
        if (value === undefined || answered || !isNewest()) return;
        setLast((before) => {
          const isShown = ofSubject(before)?.value !== undefined && !changed;
          return isShown ? before : { subject, value, asking: true };
        });
      });
    void showKept(changed || (copied && navigator.answersLate));
    const stopWaiting = clock.after(soon, () => {
      cameLate = true;
      if (copied) navigator.answersLate = true;
      void showKept(true);
    });
    const fail = async (failure: unknown) => {
      const silent = isConnectionFailure(failure);
      if (!silent && !(failure instanceof AppError)) console.warn(failure);
      const stays = silent || !copied;
      const own = stays ? await readKept(true) : undefined;
      if (!isNewest()) return;
      const reason = reasonOf(failure, own !== undefined || (stays && shown?.value !== undefined));
      setLast((before) => ({
        subject,
        value: own ?? (stays ? ofSubject(before)?.value : undefined),
        failure: reason,
        silent,
      }));
      if (shown?.value !== undefined && stays && !tellsFailure && (wanted || !silent))
        showTimedMessage(failed ?? reason);
    };
    return answer
      .finally(() => {
        answered = true;
        stopWaiting();
      })
      .then((value) => {
        if (copied) navigator.answersLate = cameLate;
        if (isNewest()) setLast({ subject, value });
      }, fail);
  };
  const askByItself = useEffectEvent(() => {
    void ask();
    opening.current = undefined; // of the first sight only
  });
  const canLoad = load !== undefined;
  // Before the first frame: what answers works while the browser paints.
  useLayoutEffect(() => {
    askByItself();
    return () => void begin(); // what comes later is nobody's any more
  }, [subject, revision, begin, canLoad]);

  const { failure, silent = false } = shown ?? {};
  useAskAgain(failure !== undefined, () => void ask());
  useEffect(() => (silent ? clock.every(askedAgainAfter, askByItself) : undefined), [silent, clock]);

  const retry = (again?: Again) => {
    if (shown) setLast(shown.value === undefined ? undefined : { ...shown, asking: true });
    return ask(again, true);
  };
  return {
    value: shown?.value,
    failure,
    loading: !!load && !shown,
    asking: !!load && (!shown || shown.asking === true),
    fromPhone: silent === true && shown?.value !== undefined,
    retry,
  };
}
