import { readFile } from 'node:fs/promises';
import { fontReader } from '../src/documents/pdf/fonts';

/** The fonts of the documents, read from the disk and shared by the tests of a file. */
export const face = fontReader((name) => readFile(`assets/fonts/${name}.ttf`));
