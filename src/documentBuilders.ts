import type { BuilderList } from './documents/documents';

/**
 * Every document by name, with the builder that makes it. Only the documents worker runs this list; the rest of the
 * application reads its types, so that `app.documents.build(name, data)` is checked.
 */
export const documentBuilders = {
  classListPdf: async () => (await import('./features/classList/classListPdf')).classListPdf,
  classListDocx: async () => (await import('./features/classList/classListDocx')).classListDocx,
  transcriptPdf: async () => (await import('./features/reportCards/transcriptPdf')).transcriptPdf,
} satisfies BuilderList;
