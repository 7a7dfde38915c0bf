/*
 * Starts from the exercises already found and replaces them with others on request. The ids seen
 * and the round number go with each request; they live in refs, as nothing on the screen depends
 * on them.
 */
import { useRef, useState } from 'react';
import { useApp } from '../../../app';
import { useRoute } from '../../../ui/navigator';
import type { FoundExercises } from '../bankExercise';
import { fetchBankExercises, type ExerciseBankQuery } from '../exerciseRequests';

/** What is shown, and the others that the bank has: none comes twice before all have been seen. */
export function useFoundExercises(query: ExerciseBankQuery, first: FoundExercises) {
  const { requests } = useApp();
  const { showTimedMessage } = useRoute();
  const [found, setFound] = useState(first);
  const [loading, setLoading] = useState(false);
  const seen = useRef<ReadonlySet<string>>(new Set(first.exercises.map(({ id }) => id)));
  const round = useRef(0);

  const loadMoreExercises = async () => {
    setLoading(true);
    // With 8 available, 5 and then 3 shown make 8 seen, so the next request starts with an empty
    // list and exercises may return.
    if (seen.current.size >= found.available) seen.current = new Set();
    try {
      // Raised before sending: round 0 was the first answer, so the first further request is 1. A
      // failed attempt uses up its number.
      const answer = await fetchBankExercises(requests, query, ++round.current, [...seen.current]);
      if ('found' in answer) {
        seen.current = new Set([...seen.current, ...answer.found.exercises.map(({ id }) => id)]);
        // Only a successful answer replaces the list; after a refusal or failure the exercises
        // shown stay.
        setFound(answer.found);
      } else showTimedMessage(answer.message ?? 'Aucun autre exercice pour cette leçon.');
    } catch (failure) {
      console.warn(failure);
      showTimedMessage('Connexion au serveur impossible. Vérifiez Internet puis réessayez.');
    } finally {
      setLoading(false);
    }
  };
  return { ...found, loading, loadMoreExercises };
}
