import { sheetFields, type PersonnelSheet, type StaffAnswer, type StaffMember } from '../../src/core/directorAnswers';
import { textFrom, type StaffLine } from '../../src/features/monthlyReport/content/reportContent';
import type { Establishment, Sending } from '../data/direction';
import type { Work } from '../http/route';
import { sharedTeacher } from '../routes/directorAccess';
import { attachedClasses, headcount, type AttachedClass } from './attachedClasses';
import { personnelSheets, refOfSheet, sheetOfTeacher } from './sheets';

/** The staff of a school year, from the sheets that teachers sent and the classes that they attached. */
export function staffList(work: Work, school: Establishment): StaffAnswer {
  const { annee_scolaire } = school;
  const attached = attachedClasses(work, school).filter(({ reason }) => reason !== 'ANNEE_DIFFERENTE');
  const sheets = personnelSheets(work.data, school, annee_scolaire);
  const place = (account: string) => {
    const first = attached.findIndex(({ attachment }) => attachment.account === account);
    return account === school.account ? -1 : first < 0 ? attached.length : first;
  };
  const lignes = sheets
    .toSorted((one, other) => place(one.account) - place(other.account))
    .map((sheet, index): StaffMember => {
      const { account, contenu } = sheet;
      const held = attached.filter(({ attachment, reason }) => !reason && attachment.account === account);
      const counts = held.length > 0 ? headcount(held.flatMap(({ pupils }) => pupils)) : undefined;
      return {
        ...{ ref: refOfSheet(sheet), numero: index + 1 },
        ...(Object.fromEntries(sheetFields.map((field) => [field, textFrom(contenu[field])])) as PersonnelSheet),
        classe_tenue: held.map(({ record }) => record!.nom).join(', '),
        ...{ garcons: counts?.garcons, filles: counts?.filles, total: counts?.effectif },
      };
    });
  const known = new Set(sheets.map(({ account }) => account));
  // a class that two of them hold counts once
  const { garcons, filles, effectif, sans_genre } = headcount(
    attached.flatMap(({ attachment, reason, pupils }) => (!reason && known.has(attachment.account) ? pupils : [])),
  );
  const listees = attached.filter(({ attachment }) => known.has(attachment.account)).length;
  const { id, nom, code_officiel } = school;
  return {
    annee_scolaire,
    etablissement: { id, nom, code_officiel },
    complements: school.complements,
    total: { enseignants: lignes.length, garcons, filles, eleves: effectif, sans_genre },
    lignes,
    classes: { listees, en_tout: Math.max(school.classes_declarees ?? 0, attached.length) },
    sans_fiche: attached
      .filter(({ attachment }) => !known.has(attachment.account))
      .map(({ attachment, record }) => ({
        classe: record?.nom ?? null,
        enseignant: sharedTeacher(attachment).enseignant,
      })),
  };
}

/**
 * The same for the monthly report, with the teachers who share their names and have sent no sheet. Each has a `ref` of its
 * own: two may bear one name.
 */
export function reportedStaff(
  { data }: Work,
  school: Establishment,
  attached: readonly AttachedClass[],
): readonly StaffLine[] {
  const sheets = personnelSheets(data, school, school.annee_scolaire);
  const teachers = new Map(attached.map((one) => [one.attachment.account, one]));
  const coursOf = (account: string) => teachers.get(account)?.record?.niveau ?? '';
  const sheetLine = (ref: string, { account, contenu }: Sending): StaffLine => {
    const [nom = '', sexe = '', matricule = '', corps = '', grade = '', fonction = '', contact = ''] = [
      ...['nom', 'genre', 'matricule', 'emploi', 'classe_grade', 'fonction', 'contact1'],
    ].map((key) => textFrom(contenu[key]));
    return { ref, nom, sexe, statut: 'titulaire', matricule, corps, grade, cours: coursOf(account), fonction, contact };
  };
  const ofTeachers = new Set<Sending>();
  const lines = [...teachers].flatMap(([account, { attachment, named }]) => {
    const { nom_enseignant: nom, civilite } = attachment;
    const own = sheetOfTeacher(
      sheets.filter((sheet) => sheet.account === account),
      nom,
    );
    if (own) {
      ofTeachers.add(own);
      return [sheetLine(account, own)];
    }
    const sexe = civilite === 'M.' ? 'M' : civilite ? 'F' : '';
    const unknown = { matricule: '', corps: '', grade: '', cours: coursOf(account), fonction: '', contact: '' };
    return named ? [{ ref: account, nom, sexe, statut: 'titulaire', ...unknown }] : [];
  });
  const others = sheets.filter((sheet) => !ofTeachers.has(sheet));
  return [...lines, ...others.map((sheet) => sheetLine(refOfSheet(sheet), sheet))].filter(({ nom }) => nom !== '');
}
