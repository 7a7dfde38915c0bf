import * as v from 'valibot';
import { beside } from '../beside/beside';
import { fileAnswer } from '../http/fileAnswer';
import type { Work } from '../http/route';
import type { PrintedFile, PrintedFormat } from './printed';

export const printedFormat = v.picklist(['PDF', 'DOCX']);

export const printedAnswer = async (work: Work, file: PrintedFile, format: PrintedFormat): Promise<Response> =>
  fileAnswer(await beside(work, 'makePrintedFile', file, format), format);
