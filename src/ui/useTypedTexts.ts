import { useCallback, useRef, useState, type SyntheticEvent } from 'react';
import { askToLeave } from './askToLeave';
import { useGuard, useRoute } from './navigation/useRoute';

type Field = HTMLInputElement | HTMLTextAreaElement;

/** What is typed again without a thought. */
const short = 40;

/**
 * For the `Popup` of an overlay: what was typed in it is never dropped without a question. A tap beside it, a swipe and
 * the back button ask as soon as one text has changed, « Annuler » only where it hurts. What is searched for does not
 * count, nor a field that stores each keystroke (`kept`). `unsaved`: choices were made beside the texts.
 */
export function useTypedTexts(unsaved = false) {
  const { navigator } = useRoute();
  const [typed, setTyped] = useState(false);
  /** As the finger found them. */
  const before = useRef(new Map<Field, string>());
  const changed = useCallback(
    () => [...before.current].filter(([field, text]) => field.value !== text).map(([field]) => field.value),
    [],
  );
  const ask = useCallback(
    (deliberate: boolean) => {
      const texts = changed();
      const isLittle = texts.length === 0 || (deliberate && texts.length === 1 && texts[0]!.length <= short);
      return (isLittle && !unsaved) || askToLeave(navigator);
    },
    [navigator, changed, unsaved],
  );
  useGuard('typed', typed || unsaved, ask);
  const note = ({ target }: SyntheticEvent) => {
    if (isText(target) && !before.current.has(target)) before.current.set(target, '');
    setTyped(changed().length > 0);
  };
  return {
    onFocusCapture: ({ target }: SyntheticEvent) => {
      if (isText(target) && !before.current.has(target)) before.current.set(target, target.value);
    },
    onInput: note,
    onChange: note,
  };
}

const isText = (target: EventTarget): target is Field =>
  target instanceof HTMLElement &&
  target.matches('input:not([type]), textarea') &&
  !target.closest('[role=search], [data-kept]');
