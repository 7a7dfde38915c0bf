import * as v from 'valibot';
import type { Work } from '../http/route';
import type { PrintedFile, PrintedFormat } from './printed';

export const printedFormat = v.picklist(['PDF', 'DOCX']);

const types: Readonly<Record<PrintedFormat, string>> = {
  PDF: 'application/pdf',
  DOCX: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
};

export const fileAnswer = async (
  { makePrintedFile }: Work,
  file: PrintedFile,
  format: PrintedFormat,
): Promise<Response> =>
  new Response(await makePrintedFile(file, format), { headers: { 'content-type': types[format] } });
