export type FileFormat = 'PDF' | 'DOCX' | 'XLSX';

const types: Readonly<Record<FileFormat, string>> = {
  PDF: 'application/pdf',
  DOCX: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  XLSX: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

export const fileAnswer = (bytes: Uint8Array<ArrayBuffer>, format: FileFormat): Response =>
  new Response(bytes, { headers: { 'content-type': types[format] } });
