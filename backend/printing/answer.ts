import * as v from 'valibot';
import { fileAnswer } from '../http/fileAnswer';
import type { Work } from '../http/route';
import type { PrintedFile, PrintedFormat } from './printed';

export const printedFormat = v.picklist(['PDF', 'DOCX']);

export const printedAnswer = async (
  { makePrintedFile }: Work,
  file: PrintedFile,
  format: PrintedFormat,
): Promise<Response> => fileAnswer(await makePrintedFile(file, format), format);
