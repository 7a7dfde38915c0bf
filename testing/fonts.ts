/** The fonts of the documents, shared by the tests of a file. */
export { face } from '../backend/documentFonts';
