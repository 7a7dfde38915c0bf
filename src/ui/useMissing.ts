import type { MouseEvent } from 'react';
import { useRoute } from './navigation/useRoute';
import type { useTap } from './useTap';

/**
 * A button that can't do its work yet can be tapped all the same: it says what is missing, and leads to the first field
 * that is refused, or `required` and empty.
 */
export function useMissing(unavailable: string | false | undefined, tap: ReturnType<typeof useTap>) {
  const { navigator } = useRoute();
  if (!unavailable) return tap;
  return ({ currentTarget }: MouseEvent<HTMLElement>) => {
    // Below, it would lie over the button and what stands beside it.
    const atTop = currentTarget.getBoundingClientRect().top > innerHeight / 2;
    navigator.messages.show({ text: unavailable, atTop });
    const inside = currentTarget.closest('[role=dialog], main') ?? document.body;
    const fields = [...inside.querySelectorAll<HTMLElement>('[aria-invalid=true], [aria-required=true]')];
    fields.find(isMissing)?.focus();
  };
}

/** A list or a date is chosen by a button, which has a `value` of its own that means nothing, as a box to tick has. */
const isMissing = (field: HTMLElement) =>
  field.ariaInvalid === 'true' ||
  ('checked' in field && field.matches('[type=checkbox]')
    ? !field.checked
    : 'value' in field && field.tagName !== 'BUTTON'
      ? String(field.value).trim() === ''
      : field.dataset['empty']);
