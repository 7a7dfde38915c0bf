/*
 * Checks, on tables of examples, the pure functions that turn a title into a stored file name and
 * back into what a user reads, and those that choose a document's category and the message after a
 * copy. No phone is needed, as each result depends on the arguments alone.
 */
import { expect, test } from 'vitest';
import { documentCategoryTitle } from './categories';
import { addTimestampToFileName, displayNameOf, freeFileName, inFileName, safeFileName } from './fileNames';
import { documentCopySavedMessage } from './saveMessage';

// The stamp goes before the last dot only, and a leading dot starts no ending. `displayNameOf`
// removes a stamp only in front of an ending made of plain letters, so the last two names keep
// theirs.
test.each([
  ['releve_CM1.pdf', 'releve_CM1_20250114-093012.pdf', 'releve CM1.pdf'],
  ['archive.tar.gz', 'archive.tar_20250114-093012.gz', 'archive.tar.gz'],
  ['Liste', 'Liste_20250114-093012', 'Liste 20250114-093012'],
  ['.caché', '.caché_20250114-093012', '.caché 20250114-093012'],
])('%s is stamped %s and shown as %s', (name, stamped, shown) => {
  // A date and time without a zone is read as local time, as are the getters that write the stamp,
  // so this holds in every time zone.
  expect(addTimestampToFileName(name, new Date('2025-01-14T09:30:12'))).toBe(stamped);
  expect(displayNameOf(stamped)).toBe(shown);
});

test('names in the name of a file stay readable', () => {
  expect(inFileName("N'GUESSAN Stéphane_École du Sacré-Cœur")).toBe('N_GUESSAN_Stephane_Ecole_du_Sacre_Coeur');
});

test('a name that is taken gets the next free number, which is not shown', () => {
  const taken = new Set(['liste_20250114-093012.docx', 'liste_20250114-093012-2.docx']);
  // Each try starts from the original name, which gives `-3` and not `-2-3`.
  const free = freeFileName('liste_20250114-093012.docx', taken);
  expect([free, displayNameOf(free)]).toEqual(['liste_20250114-093012-3.docx', 'liste.docx']);
  expect(freeFileName('liste', new Set(['liste']))).toBe('liste-2');
});

// The limit is in bytes and spares the ending: 90 `É` take 180 of the 200 bytes and stay, 300 are
// cut to 100. Nothing is left of `..` once its dots are trimmed, hence `document`.
test.each([
  ['../../documents/mes_documents/index.json', 'index.json'],
  ['C:\\Rapports\\Mars.pdf', 'Mars.pdf'],
  ['CM1: "fin" d’année?\u0000.pdf', 'CM1_ _fin_ d’année__.pdf'],
  ['..', 'document'],
  [`${'É'.repeat(90)}.docx`, `${'É'.repeat(90)}.docx`],
  [`${'É'.repeat(300)}.docx`, `${'É'.repeat(100)}.docx`],
])('the name %j is kept as %j', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});

// `directeur` wins over the name, but otherwise the name wins over the folder:
// `registres_mars.pdf` in `releves` is a register. The folder decides when the name says nothing,
// and its case counts, as `Resultats` shows.
test.each([
  ['liste_CM1.pdf', 'directeur', 'Espace Directeur'],
  ['Repartition_CE1_fevrier.pdf', '', 'Répartition mensuelle'],
  ['Tableau_recapitulatif_CM1.docx', '', 'Tableau récapitulatif'],
  ['Liste_CM1_A.docx', '', 'Liste de classe'],
  ['Groupes_EPS_CM2_A.pdf', '', "Groupes d'EPS"],
  ['Distribution_kits_CP1.pdf', '', 'Distribution des kits'],
  ['Manuels_PNAPAS.pdf', '', 'Manuels PNAPAS'],
  ['Journal_S12.docx', '', 'Journal de classe'],
  ['Compo_mensuelle_mars.xlsx', 'resultats', 'Composition mensuelle'],
  ['Synthese_annuelle.pdf', 'resultats', 'Synthèse annuelle'],
  ['Resultats_CM2.pdf', '', 'Résultats de composition'],
  ['registres_mars.pdf', 'releves', "Registre d'appel"],
  ['Releve_KOFFI.pdf', '', 'Relevé de notes'],
  ['CM2.pdf', 'resultats', 'Résultats de composition'],
  ['KOFFI.pdf', 'releves', 'Relevé de notes'],
  ['mars.pdf', 'registres', "Registre d'appel"],
  ['mars.pdf', 'Resultats', 'Document'],
])('%s of "%s" is listed under "%s"', (name, subFolder, title) => {
  expect(documentCategoryTitle(name, subFolder)).toBe(title);
});

// A full phone is not mentioned when the public copy succeeded, because the user already has the
// document.
test.each([
  [{ savedInMyDocuments: true }, 'Copie enregistrée dans « Mes documents » (gardée 30 jours).'],
  [{ savedInMyDocuments: false }, "Le document n'a pas pu être copié : partagez-le pour le garder."],
  [
    { savedInMyDocuments: true, downloadsCopyPath: '/Download/a.pdf' },
    'Copie enregistrée dans Téléchargements/Marelune/Mes documents et dans « Mes documents ».',
  ],
  [
    { savedInMyDocuments: false, downloadsCopyPath: '/Download/a.pdf', phoneFull: true },
    'Copie enregistrée dans Téléchargements/Marelune/Mes documents.',
  ],
])('%o is told as "%s"', (copies, message) => {
  expect(documentCopySavedMessage(copies)).toBe(message);
});
