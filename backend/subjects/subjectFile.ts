import type { JsonMap } from '../../src/data/json';
import type { PrintedFormat } from '../printing/printed';
import { makePrintedFile } from '../printing/printedFile';
import { printedSubject } from './printedSubject';

/** A test on paper, read only here: whoever wrote it may have filled it with figures. */
export const makeSubjectFile = (subject: JsonMap, format: PrintedFormat): Promise<Uint8Array<ArrayBuffer>> =>
  makePrintedFile(printedSubject(subject), format);
