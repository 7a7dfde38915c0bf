import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { MarksEntry } from './marksEntry';

test('what is typed for a pupil who leaves the class does not become the mark of the next one', async () => {
  const { app, schoolClass } = await phoneWithClass({ keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  await entry.load();
  entry.typing.press('1');
  await entry.load();
  expect(entry.typing.text.value).toBe('1');

  const { grid, cursor } = entry.view.value;
  const store = (await app.api.getMainStore())!;
  await store.db.execute('UPDATE eleves SET retire = 1 WHERE student_id = ?', [grid!.pupils[cursor!.pupil]!.id]);
  await entry.load();
  expect(entry.view.value.grid!.pupils).toHaveLength(2);
  expect(entry.typing.text.value).toBe('');
});
