import { createContext, use } from 'react';
import { useApp } from '../../../app';
import { useRoute } from '../../../ui/navigator';
import type { SubjectEditing } from '../document/subjectEditing';

/** The same object for as long as the editor is open: only what was changed is drawn again. */
export const EditingContext = createContext<SubjectEditing | null>(null);

export function useEditing(): SubjectEditing {
  const editing = use(EditingContext);
  if (!editing) throw new Error('useEditing() outside of the editor');
  return editing;
}

/** Makes a change that the teacher can take back, and tells it. */
export function useApplyChange(): (message: string, change: (editing: SubjectEditing) => void) => void {
  const editing = useEditing();
  const { device } = useApp().platform;
  const { showTimedMessage } = useRoute();
  return (message, change) => {
    device.tick();
    change(editing);
    showTimedMessage(message, { label: 'Annuler', run: editing.undo });
  };
}
