import { sheetFields, type PersonnelSheet, type StaffAnswer, type StaffMember } from '../../src/core/directorAnswers';
import { textFrom } from '../../src/features/monthlyReport/content/reportContent';
import type { Establishment } from '../data/direction';
import type { Work } from '../http/route';
import { sharedTeacher } from '../routes/directorAccess';
import { attachedClasses, headcount } from './attachedClasses';
import { sentTo } from './senders';

/** The staff of a school year, from the sheets that teachers sent and the classes that they attached. */
export function staffList(work: Work, school: Establishment): StaffAnswer {
  const { annee_scolaire } = school;
  const attached = attachedClasses(work, school).filter(({ reason }) => reason !== 'ANNEE_DIFFERENTE');
  const sheets = sentTo(work.data, school, 'FICHE_PERSONNEL', annee_scolaire);
  const place = (account: string) => {
    const first = attached.findIndex(({ attachment }) => attachment.account === account);
    return account === school.account ? -1 : first < 0 ? attached.length : first;
  };
  const lignes = sheets
    .toSorted((one, other) => place(one.account) - place(other.account))
    .map(({ account, contenu }, index): StaffMember => {
      const held = attached.filter(({ attachment, reason }) => !reason && attachment.account === account);
      const counts = held.length > 0 ? headcount(held.flatMap(({ pupils }) => pupils)) : undefined;
      return {
        numero: index + 1,
        ...(Object.fromEntries(sheetFields.map((field) => [field, textFrom(contenu[field])])) as PersonnelSheet),
        classe_tenue: held.map(({ record }) => record!.nom).join(', '),
        ...{ garcons: counts?.garcons, filles: counts?.filles, total: counts?.effectif },
      };
    });
  const sum = (key: 'garcons' | 'filles' | 'total') => lignes.reduce((total, line) => total + (line[key] ?? 0), 0);
  const known = new Set(sheets.map(({ account }) => account));
  const { id, nom, code_officiel } = school;
  return {
    annee_scolaire,
    etablissement: { id, nom, code_officiel },
    complements: school.complements,
    total: { enseignants: lignes.length, garcons: sum('garcons'), filles: sum('filles'), eleves: sum('total') },
    lignes,
    sans_fiche: attached
      .filter(({ attachment }) => !known.has(attachment.account))
      .map(({ attachment, record }) => ({
        classe: record?.nom ?? null,
        enseignant: sharedTeacher(attachment).enseignant,
      })),
  };
}
