/*
 * Checks, with a simulated phone that is offline, which corrections reach the PDF of a
 * kindergarten sheet. The first opening must show those stored in the record, the second those
 * kept apart, so the latter win over the former.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { readPdf } from '../../../../testing/readPdf';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import { openAsPdf } from './openSheet';
import { listedSheet } from '../../sheetCopies';
import { keptCorrections } from '../../sheets';

test('a kindergarten sheet that was corrected without network opens with its corrections', async () => {
  const { app, phone, place } = await phoneWithClass({ level: 'GS' });
  phone.offline = true;
  const store = await app.service(kindergartenRecords).open();
  const contenu = { modele: 'MATERNELLE', en_tete: { Theme: 'Les animaux' }, deroulement: [] };
  const record = await store.edit((records) =>
    records.createRecord({
      ...{ type: 'fiche', school_id: place.schoolId, classroom_id: place.classId },
      donnees: { niveau: 'GS', contenu, modifications: { en_tete: { Theme: 'Les oiseaux' } } },
    }),
  );
  // `times` is the total of files opened so far. Polling for it keeps the second call from reading
  // the first PDF again, as `at(-1)` would otherwise allow.
  const opened = async (times: number) => {
    await openAsPdf(app, listedSheet({ fiche_id: record.id, niveau: 'GS' }));
    await expect.poll(() => phone.opened).toHaveLength(times);
    return (await readPdf(phone.opened.at(-1)!.bytes)).pages[0]!.text;
  };
  expect(await opened(1)).toContain('Les oiseaux');
  // In « Mes fiches » it was kept apart.
  await keptCorrections(app.platform, record.id).keep(JSON.stringify({ en_tete: { Theme: 'Les poissons' } }));
  expect(await opened(2)).toContain('Les poissons');
});
