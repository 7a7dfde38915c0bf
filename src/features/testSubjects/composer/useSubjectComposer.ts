import { useState } from 'react';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { BegunWork } from '../../../data/begunWork';
import type { JsonMap } from '../../../data/json';
import { routes } from '../../../routes';
import { confirm } from '../../../ui/ConfirmDialog';
import { useRoute } from '../../../ui/navigator';
import { useBegunWork } from '../../../ui/useBegunWork';
import {
  composeSubject,
  loadMonthlyComposition,
  proposeSubject,
  renderSubject,
  SubjectEndpointNotFound,
} from '../requests/subjectRequests';
import type { CompositionRequest } from './composition';
import { readProposal, type Proposal } from './proposal';

/**
 * The subject that is composed on the screen, and what the backend made of it: as long as the screen lives. One that is
 * not printed yet is there again where the phone has ended the application.
 */
export function useSubjectComposer(level: string) {
  const app = useApp();
  const { navigator, id } = useRoute();
  const [begun] = useState(() => new BegunWork(app.platform, `sujet_commence_${level}`));
  const [subject, setSubject] = useState<JsonMap | undefined>(() => begun.read());
  const [proposal, setProposal] = useState<Proposal>();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();

  useBegunWork(begun, !proposal && subject);

  const edit = async (current: JsonMap | undefined) => {
    if (!current) return;
    const print = (edited: JsonMap) => renderSubject(app, edited);
    const onChange = (edited: () => JsonMap) => begun.keepSoon(() => JSON.stringify(edited()));
    const left = await navigator.open(routes.subjectEditor, { subject: current, print, onChange });
    if (!left) return;
    setSubject(left.document);
    if (left.reponse) setProposal(readProposal(left.reponse));
    // the files would lack what was changed since
    else if (JSON.stringify(left.document) !== JSON.stringify(current)) setProposal(undefined);
  };

  const receive = async (question: Question, load: () => Promise<JsonMap>, missing: () => Promise<void>) => {
    if (busy || (subject && !(await confirm(navigator, question)))) return;
    setBusy(true);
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
        setProposal(undefined);
      }
    } catch (failure) {
      setError(networkErrorMessage(failure));
    } finally {
      setBusy(false);
    }
    if (composed && navigator.isOpen(id)) await edit(composed);
  };

  return {
    begun,
    subject,
    proposal,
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
          setProposal(readProposal(answer));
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
