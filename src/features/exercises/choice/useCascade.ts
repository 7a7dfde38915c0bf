/*
 * Keeps the choices made and loads the lists they call for. Each new `asked` object starts
 * `follow`, whose result is stored beside the object it answers; loading, failure and lists are
 * derived from that pair at render.
 */
import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { useAskAgain } from '../../../ui/states/useAskAgain';
import { chooseIn, follow, type Cascade, type CascadeStep } from './cascade';

/** From a level down to one lesson, each list asked for once the choice above it is made. */
export function useCascade(level: string) {
  const app = useApp();
  const [asked, setAsked] = useState<Cascade>({ choices: { level }, lists: {} });
  const [answer, setAnswer] = useState<{ to: Cascade; cascade?: Cascade; failure?: string }>();
  useEffect(() => {
    // Turned off once `asked` changes or the component goes, so a slow earlier answer cannot
    // replace a later one.
    let shown = true;
    follow(app, asked).then(
      (cascade) => shown && setAnswer({ to: asked, cascade }),
      (failure: unknown) => shown && setAnswer({ to: asked, failure: networkErrorMessage(failure) }),
    );
    return () => void (shown = false);
  }, [app, asked]);
  // Compared by identity: an answer to an earlier request counts as none, which means loading.
  const current = answer?.to === asked ? answer : undefined;
  const cascade = current?.cascade ?? asked;
  // Same content in a new object, which is enough to run the effect again.
  const retry = () => setAsked({ ...asked });
  useAskAgain(current?.failure !== undefined, retry);
  return {
    ...cascade,
    loading: !current,
    failure: current?.failure,
    // Starts from the answered cascade, so the lists already loaded reach chooseIn.
    choose: (step: CascadeStep, value: string) => setAsked(chooseIn(cascade, step, value)),
    retry,
  };
}
