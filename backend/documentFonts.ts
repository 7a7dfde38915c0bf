import { readFile } from 'node:fs/promises';
import { fontReader } from '../src/documents/pdf/fonts';

/** The fonts of the documents that are made here, read from the disk once. */
export const face = fontReader((name) => readFile(`assets/fonts/${name}.ttf`));
