import { DialogBox, type DialogProps } from './DialogBox';
import { useTypedTexts } from './useTypedTexts';

/** Shown by `navigator.show`; what stands in it closes it by `useRoute().close(answer)`. */
export const Dialog = ({ unsaved, ...given }: DialogProps) => <DialogBox {...given} popup={useTypedTexts(unsaved)} />;
