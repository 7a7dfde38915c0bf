import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { readClassTimetable } from '../../timetable';
import { kindergartenProgramme } from '../programme/kindergartenProgramme';
import { heldLessons, servedDays, type BegunSession } from './heldLessons';

test('a session is held in the lessons of its kind until the next one begins, the first one from the beginning; an evaluation takes those of its lesson', async () => {
  const { app, schoolClass } = await phoneWithClass({ level: 'GS' });
  const programme = await app.service(kindergartenProgramme).read();
  const timetable = await readClassTimetable(app, schoolClass);
  const begun = (sessionId: string, date: string, proposed = true): BegunSession => ({
    ...{ id: sessionId, sessionId, date, proposed },
    discipline: sessionId.split('-')[1]!,
  });
  const sessions = [
    begun('GS-FR-L02-S01', '2026-10-12'), // expression orale
    begun('GS-FR-L01-E', '2026-10-05'),
    begun('GS-FR-L01-S02', '2026-10-05'), // a poem
    begun('GS-FR-L01-S01', '2026-10-05'),
    begun('GS-MATH-L02-E', '2026-10-12'), // shapes
    begun('GS-FR-L01-S03', '2026-10-12', false), // writing, on the day that the teacher chose
    begun('GS-MATH-L01-S01', '2026-10-05'), // quantities, on three days a week
    begun('GS-MATH-L01-S02', '2026-10-19'),
  ];
  const closed = [begun('GS-EDHC-L01-S01', '2026-10-26'), begun('GS-EDHC-L01-S02', '2026-11-02')]; // the first in the holidays
  expect([...heldLessons(programme, closed, timetable).values()].map(servedDays)).toEqual([
    '1 jour, le 03/11/26',
    '1 jour, le 06/11/26',
  ]);
  const held = heldLessons(programme, sessions, timetable);
  expect(sessions.map(({ id }) => `${held.get(id)![0]!.name} : ${servedDays(held.get(id))}`)).toEqual([
    'Français : expression orale : 7 jours, du 12/10 au 22/10/26',
    'Français : expression orale : 2 jours, du 05/10 au 06/10/26',
    'Français : poésie et comptine : 11 jours, du 05/10 au 22/10/26',
    'Français : expression orale : 2 jours, du 08/10 au 09/10/26',
    'Mathématiques : formes et espace : 5 jours, du 08/10 au 22/10/26',
    'Français : écriture et graphisme : 7 jours, du 12/10 au 22/10/26',
    'Mathématiques : quantités et nombres : 6 jours, du 05/10 au 16/10/26',
    'Mathématiques : quantités et nombres : 2 jours, du 19/10 au 20/10/26',
  ]);
});
