export { withEditedTexts } from './editedTexts';
