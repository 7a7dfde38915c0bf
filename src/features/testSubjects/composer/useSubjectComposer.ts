import { useEffect, useMemo, useState } from 'react';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { Notifier } from '../../../core/notifier';
import { onceForEach } from '../../../core/onceForEach';
import { BegunWork } from '../../../data/begunWork';
import { isJsonMap, type JsonMap } from '../../../data/json';
import { routes } from '../../../routes';
import { confirm } from '../../../ui/ConfirmDialog';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { useBegunWork } from '../../../ui/useBegunWork';
import {
  composeSubject,
  loadMonthlyComposition,
  proposeSubject,
  renderSubject,
  SubjectEndpointNotFound,
} from '../requests/subjectRequests';
import type { CompositionRequest } from './composition';
import { readProposal } from './proposal';

/**
 * The subject that is composed on the screen, and what the backend made of it: as long as the screen lives, and there
 * again where the phone has ended the application.
 */
export function useSubjectComposer(level: string) {
  const app = useApp();
  const { navigator, id, showFailure } = useRoute();
  const [begun] = useState(() => new BegunWork(app.platform, `sujet_commence_${level}`));
  const [resumed] = useState(() => resumedSubject(begun.read()));
  /** What the same screen composed before it was left may still be on its way. */
  const awaited = app.service(awaitedSubjects)(level, awaitedSubject);
  const { isUnderWay: busy, arrived } = useNotifier(awaited.state);
  const [own, setSubject] = useState(resumed?.sujet);
  const subject = own ?? arrived;
  /** What the backend answered when it was printed. */
  const [printed, setPrinted] = useState(resumed?.impression);
  const proposal = useMemo(() => printed && readProposal(printed), [printed]);
  /** How often the teacher came back from changing it. */
  const [returns, setReturns] = useState(0);
  const [error, setError] = useState<string>();

  // Also once it is printed: the phone may end the application while another one shows the PDF.
  useBegunWork(begun, subject && ({ sujet: subject, impression: printed } satisfies BegunSubject));
  useEffect(
    () => () => {
      begun.forget();
      awaited.forget();
    },
    [begun, awaited],
  );

  const edit = async (current: JsonMap | undefined) => {
    if (!current) return;
    const print = (edited: JsonMap) => renderSubject(app, edited);
    const onChange = (edited: () => JsonMap) =>
      begun.keepSoon(() => JSON.stringify({ sujet: edited() } satisfies BegunSubject));
    const left = await navigator.open(routes.subjectEditor, { subject: current, print, onChange });
    if (!left) return;
    setReturns((before) => before + 1);
    setSubject(left.document);
    if (left.reponse) setPrinted(left.reponse);
    // the files would lack what was changed since
    else if (JSON.stringify(left.document) !== JSON.stringify(current)) setPrinted(undefined);
  };

  const receive = async (question: Question, load: () => Promise<JsonMap>, missing: () => Promise<void>) => {
    if (busy || (subject && !(await confirm(navigator, question)))) return;
    awaited.begin();
    setError(undefined);
    let composed: JsonMap | undefined;
    try {
      composed = await load().catch(async (failure: unknown) => {
        if (!(failure instanceof SubjectEndpointNotFound)) throw failure;
        await missing();
        return undefined;
      });
      if (composed) {
        setSubject(composed);
        setPrinted(undefined);
      }
    } catch (failure) {
      const reason = networkErrorMessage(failure);
      setError(reason);
      if (!navigator.isOpen(id)) showFailure(reason);
    } finally {
      awaited.end();
    }
    if (!composed) return;
    if (navigator.top === id) await edit(composed);
    else if (navigator.isOpen(id)) return;
    else if (navigator.holds(routes.subjectProposals)) {
      awaited.deliver(composed);
      navigator.showTimedMessage('Votre sujet est composé.');
    } else {
      // The teacher did not wait for it: the next opening goes on with it.
      await begun.keep(JSON.stringify({ sujet: composed } satisfies BegunSubject));
      navigator.showTimedMessage('Votre sujet est composé : il vous attend dans « Proposition de sujet ».');
    }
  };

  return {
    begun,
    subject,
    proposal,
    returns,
    busy,
    error,
    edit: () => edit(subject),
    compose: (request: CompositionRequest) =>
      receive(
        newDraw,
        () => composeSubject(app, request),
        async () => {
          const answer = await proposeSubject(app, request);
          setSubject(undefined);
          awaited.forget();
          setPrinted(answer);
        },
      ),
    openMonthly: (number: number) =>
      receive(
        replacing,
        () => loadMonthlyComposition(app, level, number),
        () => {
          setError('Les compositions du mois ne sont pas encore disponibles sur le serveur. Réessayez plus tard.');
          return Promise.resolve();
        },
      ),
  };
}

/** By level. */
const awaitedSubjects = () => onceForEach<ReturnType<typeof awaitedSubject>>();
function awaitedSubject() {
  const state = new Notifier<{ readonly isUnderWay: boolean; readonly arrived?: JsonMap }>({ isUnderWay: false });
  return {
    state,
    begin: () => void (state.value = { ...state.value, isUnderWay: true }),
    end: () => void (state.value = { ...state.value, isUnderWay: false }),
    /** To the screen that was opened since. */
    deliver: (arrived: JsonMap) => void (state.value = { isUnderWay: false, arrived }),
    forget: () => void (state.value = { isUnderWay: state.value.isUnderWay }),
  };
}

interface BegunSubject {
  readonly sujet: JsonMap;
  readonly impression?: JsonMap | undefined;
}
/** Phones may still hold a subject alone. */
const resumedSubject = (kept: JsonMap | undefined): BegunSubject | undefined =>
  kept && (isJsonMap(kept['sujet']) ? (kept as unknown as BegunSubject) : { sujet: kept });

interface Question {
  title: string;
  text: string;
  yes: string;
}
const newDraw: Question = {
  title: 'Nouveau tirage ?',
  text: 'Un nouveau sujet remplacera celui que vous avez composé et ses modifications.',
  yes: 'Nouveau tirage',
};
const replacing: Question = {
  title: 'Remplacer le sujet ?',
  text: 'La composition choisie remplacera le sujet que vous avez composé et ses modifications.',
  yes: 'Remplacer',
};
