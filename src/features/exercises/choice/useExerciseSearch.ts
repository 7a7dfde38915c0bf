/*
 * Asks the bank for exercises and sorts the answer into three outcomes: open the results, announce
 * them if another screen is on top, or keep a refusal with neighbouring lessons. A ref holds the
 * lesson wanted now, and an answer for another lesson is dropped.
 */
import { useEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { useRoute } from '../../../ui/navigator';
import { fetchBankExercises, type BankAnswer, type ExerciseBankQuery, type Neighbour } from '../exerciseRequests';

interface Refusal {
  readonly message: string;
  readonly neighbours: readonly Neighbour[];
}

/** Opens the exercises that the bank has for the chosen lesson, or gives what it says instead. */
export function useExerciseSearch(lesson: string | undefined) {
  const { navigator, requests } = useApp();
  const { id, showTimedMessage } = useRoute();
  const [searching, setSearching] = useState(false);
  const [refusal, setRefusal] = useState<Refusal>();
  // what an answer says belongs to the lesson that it was given for
  const current = useRef(lesson);
  // Follows a lesson changed outside `search`, so that an answer still under way no longer fits.
  useEffect(() => void (current.current = lesson), [lesson]);

  const search = async (query: ExerciseBankQuery) => {
    // Set here as well, since a search may start for a lesson that has not yet come back through
    // the props; its answer would otherwise look outdated.
    const wanted = (current.current = query.choices.lesson);
    setSearching(true);
    setRefusal(undefined);
    // A failed request becomes an ordinary answer with a message, so the code below has no
    // separate failure path.
    const answer: BankAnswer = await fetchBankExercises(requests, query)
      .catch(() => ({ message: 'Connexion au serveur impossible. Vérifiez Internet puis réessayez.' }))
      .finally(() => setSearching(false));
    if (current.current !== wanted) return;
    if ('found' in answer) {
      // Results open only over the screen that asked. If that screen is covered, a message tells
      // of them; if it is closed, nothing happens.
      if (navigator.top === id) void navigator.open(routes.exerciseResults, { query, first: answer.found });
      else if (navigator.isOpen(id)) showTimedMessage('Les exercices sont prêts : touchez « Afficher les exercices ».');
      return;
    }
    // Used when the answer has no message of its own. Even an empty neighbour list means that the
    // bank has nothing for the lesson; no list at all means another refusal.
    const usual = answer.neighbours
      ? 'Aucun exercice dans la banque pour cette leçon.'
      : "Les exercices n'ont pas pu être affichés pour cette leçon.";
    setRefusal({ message: answer.message ?? usual, neighbours: answer.neighbours ?? [] });
  };
  return { searching, refusal, search, forgetRefusal: () => setRefusal(undefined) };
}
