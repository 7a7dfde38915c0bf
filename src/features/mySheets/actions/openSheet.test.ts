import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { readPdf } from '../../../../testing/readPdf';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import { openAsPdf } from './openSheet';
import { listedSheet } from '../../sheetCopies';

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
  await openAsPdf(app, listedSheet({ fiche_id: record.id, niveau: 'GS' }));
  await expect.poll(() => phone.opened).toHaveLength(1);
  expect((await readPdf(phone.opened[0]!.bytes)).pages[0]!.text).toContain('Les oiseaux');
});
