export { loadEditedDictationTexts } from './editedTexts';
