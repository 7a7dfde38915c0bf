/** The next field of the same page or dialog; after the last one the phone's keyboard closes. */
export function focusNextField(field: HTMLInputElement): void {
  const inside = field.closest('[role="dialog"], main') ?? document.body;
  const fields = [...inside.querySelectorAll<HTMLElement>('input:enabled, textarea:enabled')];
  const next = fields[fields.indexOf(field) + 1];
  if (next) next.focus();
  else field.blur();
}
