import { compareTexts } from '../../../core/compareTexts';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { classDisplayName } from '../../schools';
import { exportKindergartenDocument } from '../documents/exportKindergartenDocument';
import type { DocumentSection } from '../documents/tableDocument';
import type { KindergartenHome } from '../home/KindergartenHome';
import { disciplineLabel } from '../programme/disciplines';
import { sourceTitle } from '../programme/sourceText';
import { dayText, textIn } from '../recordTexts';
import { doneDays, plannedSessions, weekOf } from './plannedSessions';

/** The plan of the year, every discipline in one table. */
export async function exportDistribution(home: KindergartenHome): Promise<void> {
  const { records, section, current } = home.state.value;
  await exportKindergartenDocument(
    home,
    'repartition_maternelle',
    `Repartition_${current ? classDisplayName(current) : section}`,
    {
      title: 'Répartition des séances',
      subtitle: `Maternelle · ${section}`,
      sections: [distributionTable(records)],
      landscape: true,
    },
  );
}

export function distributionTable(records: readonly StoredRecord[]): DocumentSection {
  const sessions = plannedSessions(records);
  const done = doneDays(records);
  // a session without a readable day stands before the year
  const week = (session: StoredRecord) => weekOf(session, '1999-12-27');
  const weeks = [...new Set(sessions.map(week))].sort(compareTexts);
  return {
    name: '',
    columns: [
      { title: 'Semaine', share: 2.2 },
      { title: 'Discipline', share: 2.6 },
      { title: 'Leçon', share: 4 },
      { title: 'Séance', share: 6 },
      { title: 'Réalisée le', share: 2.2 },
    ],
    rows: sessions.map((session) => [
      `S${weeks.indexOf(week(session)) + 1} · ${dayText(textIn(session, 'date'))}`,
      disciplineLabel(textIn(session, 'discipline')),
      textIn(session, 'lecon'),
      sourceTitle(session.donnees['libelle']),
      dayText(done.get(session.id) ?? ''),
    ]),
  };
}
