import { useRoute } from '../navigator';

/** Takes a line out of a list that is kept as it stands; the message about it puts it back in its place. */
export function useRemoval<Line>(change: (edit: (lines: readonly Line[]) => readonly Line[]) => void) {
  const { showTimedMessage } = useRoute();
  return (line: Line, place: number): void => {
    change((lines) => lines.toSpliced(place, 1));
    showTimedMessage('Ligne retirée.', {
      label: 'Annuler',
      run: () => change((lines) => lines.toSpliced(place, 0, line)),
      several: (count) => `${count} lignes retirées.`,
    });
  };
}
