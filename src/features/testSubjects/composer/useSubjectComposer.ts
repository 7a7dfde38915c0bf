/*
 * Draws a test or loads a monthly one, stores it, opens it in the editor and stores what comes
 * back. Both ways of getting a test run through `receive`, and each new state goes through `put`,
 * which updates the screen, the phone and the printed files together. A state shared by level
 * outlives the screen, so that a request begun before it was left still blocks a second one and
 * can hand its result to the screen opened since.
 */
import { useMemo, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { currentMonthName, schoolMonths } from '../../../core/evaluations';
import { networkErrorMessage } from '../../../core/failureMessages';
import { Notifier } from '../../../core/notifier';
import { onceForEach } from '../../../core/onceForEach';
import { BegunWork } from '../../../data/begunWork';
import type { JsonMap } from '../../../data/json';
import { routes } from '../../../routes';
import { askToLeave } from '../../../ui/askToLeave';
import { confirm, type Question } from '../../../ui/ConfirmDialog';
import { useLeaveGuard, useNotifier, useRoute } from '../../../ui/navigator';
import { readTests } from '../document/subjectJson';
import {
  composeSubject,
  loadMonthlyComposition,
  proposeSubject,
  renderSubject,
  SubjectEndpointNotFound,
} from '../requests/subjectRequests';
import { classTotals } from './classTotals';
import type { CompositionRequest } from './composition';
import { besideNew, edited, readKept, resumed, whatBecomesOf, type KeptSubject } from './keptSubject';
import { readProposal } from './proposal';
import { subjectFiles } from './subjectFiles';

/**
 * The subject that is composed on the screen, and what the backend made of it. It stays on the phone, to be opened, changed
 * and printed again, until another one takes its place.
 */
export function useSubjectComposer(schoolClass: ActiveClass, level: string) {
  const app = useApp();
  const { navigator, id, showFailure } = useRoute();
  const [begun] = useState(() => new BegunWork(app.platform, `sujet_commence_${level}`));
  const [own, setOwn] = useState(() => readKept(begun.read()));
  /** What the same screen composed before it was left may still be on its way. */
  const awaited = app.service(awaitedSubjects)(level, awaitedSubject);
  const { isUnderWay: busy, arrived } = useNotifier(awaited.state);
  // A delivered test hides `own` until `forget` is called, which is why `put` does both: otherwise
  // the next change would not show.
  const current = arrived ?? own;
  const { sujet: subject, impression: printed } = current;
  const proposal = useMemo(() => printed && readProposal(printed), [printed]);
  /** How often the teacher came back from changing it. */
  const [returns, setReturns] = useState(0);
  const [error, setError] = useState<string>();

  const [isKept, setIsKept] = useState(true);
  const keep = async (made: KeptSubject) => {
    const done = await begun.keep(JSON.stringify(made));
    setIsKept(done);
    return done;
  };
  // a full phone keeps nothing more
  useLeaveGuard(!isKept, async () => (await keep(current)) || askToLeave(navigator));

  const put = (next: KeptSubject) => {
    setOwn(next);
    awaited.forget();
    void keep(next);
    // They are there without a network too. Where one does not come now, its button asks for it again and tells why.
    if (next.impression) void app.service(subjectFiles).keepAll(level, readProposal(next.impression));
  };

  // Also called with a test that was just put, because `current` in this closure is still the one
  // of the last render.
  const edit = async (kept: KeptSubject) => {
    const { sujet, remplace, annulable } = kept;
    if (!sujet) return;
    const left = await navigator.open(routes.subjectEditor, {
      subject: sujet,
      replaced: annulable ? remplace?.sujet : undefined,
      print: (document) => renderSubject(app, document),
      // Stored in the form that `put` gives it on return, so that a test found again after an
      // interruption reads the same.
      onChange: (now) => begun.keepSoon(() => JSON.stringify(edited(kept, now))),
    });
    if (!left) return;
    setReturns((before) => before + 1);
    put(edited(kept, left));
  };

  // Fixed before the request starts. `besideNew` takes `remplace` off the current one, so at most
  // one test lies beside another.
  const beside = besideNew(current);
  const receive = async (question: Question, load: () => Promise<JsonMap>, missing: () => Promise<void>) => {
    // Without a subject on the screen nothing can be lost, and no question is asked.
    if (busy || (subject && !(await confirm(navigator, { ...question, ...whatBecomesOf(current) })))) return;
    awaited.begin();
    setError(undefined);
    let composed: KeptSubject | undefined;
    try {
      const sujet = await load().catch(async (failure: unknown) => {
        // Only a backend without this endpoint leads to `missing`; `composed` then stays undefined
        // and no editor opens.
        if (!(failure instanceof SubjectEndpointNotFound)) throw failure;
        await missing();
        return undefined;
      });
      // Can be taken back only where the shown test has just moved beside. With A shown and
      // printed, and B beside it unprinted, B stays: `beside` equals `current.remplace`, and
      // `annulable` is false.
      composed = sujet && { sujet, modifie: false, remplace: beside, annulable: beside !== current.remplace };
      // Stored before the editor opens, and even where the screen was left meanwhile.
      if (composed) put(composed);
    } catch (failure) {
      const reason = networkErrorMessage(failure);
      setError(reason);
      if (!navigator.isOpen(id)) showFailure(reason);
    } finally {
      awaited.end();
    }
    if (!composed) return;
    // On top, the editor opens at once. Open beneath another screen, `put` has already updated it.
    // Left and opened anew, the new one has its own state and needs `deliver`, which must follow
    // `put`, since that one forgets what has arrived.
    if (navigator.top === id) await edit(composed);
    else if (navigator.isOpen(id)) return;
    else if (navigator.holds(routes.subjectProposals)) {
      awaited.deliver(composed);
      navigator.showTimedMessage('Votre sujet est composé.');
    } else {
      navigator.showTimedMessage('Votre sujet est composé : il vous attend dans « Proposition de sujet ».');
    }
  };

  return {
    subject,
    proposal,
    returns,
    busy,
    error,
    edit: () => edit(current),
    resume:
      current.remplace &&
      (() => {
        // The exchange is stored first, so it holds even where the editor is left without a
        // result.
        const back = resumed(current);
        put(back);
        return edit(back);
      }),
    compose: (request: CompositionRequest) =>
      receive(
        newDraw,
        async () => {
          const baremes = await classTotals(app, schoolClass, currentMonthName(app.platform.clock.today()));
          return composeSubject(app, { ...request, deja_vus: subject ? origins(subject) : [], baremes });
        },
        async () => put({ impression: await proposeSubject(app, request), modifie: true, remplace: beside }),
      ),
    openMonthly: (number: number) =>
      receive(
        replacing,
        async () => {
          // Compositions count from 1, so number 1 takes the first school month; a number past the
          // list takes `Juin`.
          const baremes = await classTotals(app, schoolClass, schoolMonths[number - 1] ?? 'Juin');
          return loadMonthlyComposition(app, level, number, baremes);
        },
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
  const state = new Notifier<{ readonly isUnderWay: boolean; readonly arrived?: KeptSubject }>({ isUnderWay: false });
  return {
    state,
    begin: () => void (state.value = { ...state.value, isUnderWay: true }),
    end: () => void (state.value = { ...state.value, isUnderWay: false }),
    /** To the screen that was opened since. */
    deliver: (arrived: KeptSubject) => void (state.value = { isUnderWay: false, arrived }),
    // Keeps `isUnderWay`, because `put` runs between `begin` and `end` and must not free the
    // buttons early.
    forget: () => void (state.value = { isUnderWay: state.value.isUnderWay }),
  };
}

/** What the bank gave for it: another draw is for the other half of the class. */
const origins = (subject: JsonMap): readonly string[] =>
  readTests(subject, () => '').flatMap(({ parts }) =>
    parts.flatMap(({ questions }) => questions.flatMap(({ origine }) => origine ?? [])),
  );

const newDraw: Question = { title: 'Nouveau tirage ?', yes: 'Nouveau tirage' };
const replacing: Question = { title: 'Remplacer le sujet ?', yes: 'Remplacer' };
