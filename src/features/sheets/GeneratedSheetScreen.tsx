/*
 * Loads a sheet from its source and shows the sheet, a problem or a waiting panel. The outcome is
 * held in one state, which is undefined while an answer is awaited. Asking again clears it and
 * merges the new choice into the earlier ones, and the changed choices rerun the loading effect.
 */
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { textOf } from '../../data/json';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useAskAgain } from '../../ui/states/useAskAgain';
import { isAccepted, type GenerationAnswer, type GenerationChoices, type SheetSource } from './model/generation';
import { sheetsInUse } from './requests/keptCorrections';
import { GenerationProblem, type Problem } from './screen/GenerationProblem';
import { SheetView } from './screen/SheetView';
import { SheetWork } from './screen/SheetWork';

export interface SheetOpenRequest {
  source: SheetSource;
}

/** A lesson sheet as the printed page, to read, correct, validate and hand on. */
export default function GeneratedSheetScreen({ source }: SheetOpenRequest) {
  const app = useApp();
  const { back } = useRoute();
  const [shown, setShown] = useState<SheetWork | Problem>();
  /** What the teacher has chosen so far; each new one asks again. */
  const [choices, setChoices] = useState<GenerationChoices>({});

  // A source without an id of its own gets one only from an accepted answer, so until then nothing
  // is opened in sheetsInUse.
  const sheetId = source.sheetId ?? (shown instanceof SheetWork ? textOf(shown.answer.data?.['fiche_id']) : undefined);
  useEffect(() => (sheetId ? app.service(sheetsInUse).open(sheetId) : undefined), [app, sheetId]);

  useEffect(() => {
    // Set by the cleanup: an answer to superseded choices, or one that arrives after the screen
    // has closed, is dropped and cannot replace a newer one.
    let isLate = false;
    const show = (next: SheetWork | Problem) => isLate || setShown(next);
    const load = async () => {
      // Whatever is still pending under this id has to settle before the sheet is loaded; where
      // there is nothing, the await passes at once.
      await app.service(sheetsInUse).leaving.get(source.sheetId ?? '');
      return source.load(choices);
    };
    load().then(
      (answer) => show(isAccepted(answer) ? new SheetWork(app, source, answer) : problemOf(answer)),
      (failure) => show({ title: 'Problème de connexion.', text: networkErrorMessage(failure), retries: true }),
    );
    return () => void (isLate = true);
  }, [app, source, choices]);
  const ask = (choice: GenerationChoices) => {
    setShown(undefined);
    // The spread makes a new object even for an empty choice, so the effect runs again with the
    // same choices.
    setChoices({ ...choices, ...choice });
  };

  // A question waits for the teacher's answer, so it does not count as refused.
  const isRefused = shown !== undefined && !(shown instanceof SheetWork) && !('question' in shown);
  useAskAgain(isRefused, () => ask({}));

  if (shown instanceof SheetWork) return <SheetView work={shown} source={source} />;
  return (
    <Page header={<ScreenHeader title="Résultat" />}>
      {shown ? (
        <GenerationProblem problem={shown} onBack={source.isGenerated ? back : undefined} onAsk={ask} />
      ) : (
        <LoadingOrErrorPanel awaited={source.isGenerated ? 'Génération en cours…' : 'Ouverture de la fiche…'} />
      )}
    </Page>
  );
}

function problemOf(answer: GenerationAnswer): Problem {
  if (answer.status === 'ASK_USER') return { question: answer };
  if (answer.status === 'BLOCKED') return { title: "Cette génération n'est pas possible.", text: answer.message ?? '' };
  return {
    title: 'Une erreur est survenue.',
    text:
      answer.message ??
      'Un problème inattendu est survenu. Réessayez ; si cela continue, écrivez au service client (« Réglages », « Nous contacter »).',
  };
}
