/*
 * Keeps the teacher's personnel sheet in the phone's preferences and makes a first one from the
 * profile when none is stored. Every sheet is built by `sheetOf`, so it has all the fields in
 * `sheetFields`, each of them a text.
 */
import type { App } from '../../../app';
import { normalizeCivility } from '../../../core/civility';
import { sheetFields, type PersonnelSheet, type SheetField } from '../../../core/directorAnswers';
import { textOf } from '../../../data/json';
import { keptObject } from '../../../data/keptObject';
import { teacherProfile, type TeacherProfile } from '../../../data/teacherProfile';

/** `app.service(personnelSheets)`: the sheet stays on this phone until it is sent. */
export const personnelSheets = (app: App) => {
  const kept = keptObject(app.platform.preferences, 'fiche_personnel_v1');
  return {
    read(): PersonnelSheet {
      const stored = kept.read();
      if (!stored) return newSheet(app.service(teacherProfile).currentTeacherProfile.value);
      // A field that is missing from what was stored, or has no text there, becomes an empty text.
      return sheetOf((field) => textOf(stored[field]) ?? '');
    },
    save: (sheet: PersonnelSheet): Promise<void> => kept.save(sheet),
  };
};

export const trimmedSheet = (sheet: PersonnelSheet): PersonnelSheet => sheetOf((field) => sheet[field].trim());

/**
 * Fills in only what the profile knows; 'Mlle' gives the genre 'F', and no civility leaves it
 * empty.
 */
function newSheet({ fullName, civility, contact }: TeacherProfile): PersonnelSheet {
  const genre = { 'M.': 'M', Mme: 'F', Mlle: 'F', '': '' }[normalizeCivility(civility)];
  const known: Partial<PersonnelSheet> = { nom: fullName.toUpperCase(), genre, contact1: contact };
  return sheetOf((field) => known[field] ?? '');
}

const sheetOf = (valueOf: (field: SheetField) => string) =>
  Object.fromEntries(sheetFields.map((field) => [field, valueOf(field)])) as PersonnelSheet;
