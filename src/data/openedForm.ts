import { Notifier } from '../core/notifier';

/**
 * A form whose every change is kept on the phone. Open it once for the whole application, by `onceForEach`: « Annuler » may
 * come after its screen was closed and opened again.
 */
export interface OpenedForm<Form> {
  readonly current: Notifier<Form>;
  /** Shows the change, then writes the whole form; fails where the phone refuses it. */
  readonly change: (edit: (form: Form) => Form) => Promise<void>;
}

export function openedForm<Form>(first: Form, save: (form: Form) => Promise<unknown>): OpenedForm<Form> {
  const current = new Notifier(first);
  return {
    current,
    async change(edit) {
      current.value = edit(current.value);
      await save(current.value);
    },
  };
}
