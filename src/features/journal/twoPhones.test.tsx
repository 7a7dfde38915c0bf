/*
 * Runs two copies of the application against one test backend to check what becomes of a week's
 * journal that a teacher and her trainee both send. The phones share an account that is on one of
 * them at a time, so the order of the takeAccount, open and submit calls is what creates each
 * situation. The tests type into cells through the screen and then read the result from the
 * backend's data and from the screens. The first is about texts typed on both sides, the second
 * about which phone's attendance goes with the journal.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { attachClasses, keepDirection } from '../../../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { joinAccount, takeAccount } from '../../../testing/secondPhone';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { emptyRegister, pupilsById } from '../../data/attendanceRegister';
import { loadSchools } from '../../data/client/schoolData';
import { saveRegisterRecord } from '../../data/registerStore';
import { routes } from '../../routes';
import { account } from '../account';
import { activeClass, classHub } from '../schools';

/** A teacher and her trainee, each with the journal of this week open. */
async function twoPhones() {
  const backend = testBackend();
  const teacher = await startApplication(backend);
  await loadSchools(teacher.app.api);
  const account = firstAccount(backend.data);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 4 } }));
  attachClasses(backend.data, keepDirection(backend.data, 'director'), account);
  await teacher.app.service(classHub).load();
  const trainee = await startApplication(backend);
  await joinAccount(trainee.app, teacher.app);
  await takeAccount(trainee.app);
  await loadSchools(trainee.app.api);
  await trainee.app.service(classHub).load();
  // Drives one phone's journal screen. Cells have keys of the form day|column, so 1|maths is the
  // maths cell of the second day. open() unfolds days 0 and 1, the two that the tests type in, and
  // then waits for the line that tells the state of the week, so that nothing is typed before the
  // screen knows it.
  const journalOn = ({ app, screen }: typeof teacher) => {
    const cell = (key: string) => screen.getByTestId<HTMLTextAreaElement>(`case_${key}`);
    return {
      cell: (key: string) => cell(key).value,
      async open() {
        void app.navigator.open(routes.classJournal, {});
        for (const day of [0, 1]) fireEvent.click(await screen.findByTestId(`jour_${day}`));
        await screen.findByText(/pas encore été envoyée|en attente de visa|^Visé/);
      },
      write: (key: string, value: string) => fireEvent.change(cell(key), { target: { value } }),
      submit: () => fireEvent.click(screen.getByTestId('soumettre_journal')),
      async send() {
        fireEvent.click(await screen.findByTestId('envoyer_journal'));
        await screen.findByText('Journal envoyé à la direction.');
      },
    };
  };
  // A function, because the stored journal changes during a test: each call reads the backend's
  // first journal again. It is called only after a send, when there is one.
  const sent = () => {
    const [journal] = backend.data.journals.all();
    return { journal: journal!, cell: (day: number, column: string) => journal!.contenu.jours![day]!.cases[column] };
  };
  return { backend, teacher, trainee, hers: journalOn(teacher), his: journalOn(trainee), sent };
}

test('of one week that two phones send, each keeps what it wrote; for a cell that both wrote the teacher chooses', async () => {
  const { backend, teacher, trainee, hers, his, sent } = await twoPhones();
  // He opens the week before she sends hers, so what his screen started from lacks her texts. That
  // is what makes 1|maths a conflict later.
  await his.open();
  await takeAccount(teacher.app);
  await hers.open();
  hers.write('0|maths', 'Calcul : Le boulier');
  hers.write('1|maths', 'Calcul : La monnaie');
  hers.submit();
  await hers.send();

  his.write('0|lecture', 'Lecture : Ami');
  his.write('1|maths', 'Calcul : Les jetons');
  // The account comes back to his phone only after he has typed: his cells have to survive the
  // move and meet hers when he submits.
  await takeAccount(trainee.app);
  his.submit();
  const dialog = (await trainee.screen.findByTestId('choix_1|maths')).textContent;
  // His own text stands first and hers second. The s flag lets the dots run over line breaks, and
  // \s also accepts the no-break spaces of French punctuation.
  expect(dialog).toMatch(/^Mardi\s·\sMathématiques.*Calcul\s: Les jetons.*Calcul\s: La monnaie/s);
  fireEvent.click(trainee.screen.getByText("Sur l'autre téléphone"));
  fireEvent.click(trainee.screen.getByTestId('garder_textes'));
  await trainee.screen.findByTestId('envoyer_journal');
  // Visaed while he reads the question: it is asked again.
  const { data } = backend;
  data.transaction(() => {
    for (const [key, journal] of data.journals.entries())
      data.journals.set(key, { ...journal, statut: 'VISE', visa_nom: 'KOUASSI Aya' });
  });
  // This press gets the question about the visa instead of a sending. The send() below presses the
  // button with the same test id once more, and that one goes through.
  fireEvent.click(trainee.screen.getByTestId('envoyer_journal'));
  await trainee.screen.findByText(/Le visa déjà donné à cette semaine ne vaudra plus/);
  await his.send();
  // One cell for each case: written by her alone, written by both and settled for hers, written by
  // him alone. The backend holds a line as a pair, so « Calcul : Le boulier » is Calcul and Le
  // boulier.
  expect([sent().cell(0, 'maths'), sent().cell(1, 'maths'), sent().cell(0, 'lecture')]).toEqual([
    [['Calcul', 'Le boulier']],
    [['Calcul', 'La monnaie']],
    [['Lecture', 'Ami']],
  ]);
  // He never typed in this cell: her text has reached his screen too.
  expect(his.cell('0|maths')).toBe('Calcul : Le boulier');

  // Opened while the account is on the other phone, the week is read again once it is here.
  teacher.phone.back();
  // The journal has to be closed first, else open() could find the cells of the screen that is
  // still there.
  await waitFor(() => expect(teacher.app.navigator.routes.value).toHaveLength(0));
  await hers.open();
  expect(hers.cell('0|lecture')).not.toBe('Lecture : Ami');
  fireEvent.click(await teacher.screen.findByTestId('bandeau_utiliser_ici'));
  await waitFor(() => expect(hers.cell('0|lecture')).toBe('Lecture : Ami'));
});

test('a phone with no more calls of the week than another one leaves the attendance that this has sent', async () => {
  const { teacher, trainee, hers, his, sent } = await twoPhones();
  await takeAccount(teacher.app);
  const { classId } = teacher.app.service(activeClass).activeClassNotifier.value!;
  // One pupil, and a validated call for each given day. The number of days is what the backend
  // later shows as jours_renseignes.
  const register = (days: readonly string[]) => ({
    ...{ ...emptyRegister, pupils: pupilsById([{ id: 'Yao', name: 'Yao', sex: 'G' }]) },
    calls: new Map(days.map((day) => [day, 'validé' as const])),
  });
  // The record goes into the phone's own texts under its own device id, so the two phones can hold
  // different calls for the same class.
  const keep = async ({ app }: typeof teacher, days: readonly string[]) =>
    saveRegisterRecord(app.platform.texts, classId, register(days), await app.identity.getDeviceId());
  await keep(teacher, ['2026-10-05']);
  await hers.open();
  hers.submit();
  await hers.send();
  expect(sent().journal.registre).toMatchObject({ jours_renseignes: 1 });

  // No call at all on his phone, against the one that she has sent.
  await keep(trainee, []);
  await takeAccount(trainee.app);
  await his.open();
  his.write('0|maths', 'Calcul : Le boulier');
  his.submit();
  await trainee.screen.findByText(/celui qui a déjà été envoyé reste/);
  // Spied on only now, so that the requests of opening and submitting are not among those looked
  // at below.
  const asked = vi.spyOn(trainee.app.requests, 'ask');
  await his.send();
  // To another backend a week without attendance has none.
  const registre: unknown = expect.objectContaining({ jours_renseignes: 1 });
  // The third argument of a request is its body. It is checked besides the stored journal because
  // the backend could have kept the old attendance by itself.
  expect(asked.mock.calls.map(([, , body]) => body)).toContainEqual(expect.objectContaining({ registre }));
  await waitFor(() => expect(sent().journal).toMatchObject({ version: 2, registre: { jours_renseignes: 1 } }));

  await trainee.app.service(account).fetchAccountDevices();
  // Keeps calls for these days on his phone, submits again, and returns whether the box about
  // attendance was ticked before he touched it. The state is read before send(), and the box is
  // left as it was found.
  const sendWith = async (days: readonly string[]) => {
    await keep(trainee, days);
    his.submit();
    const box = await trainee.screen.findByRole<HTMLInputElement>('checkbox', { name: /1 jour d'appel/ });
    const { checked } = box;
    await his.send();
    return checked;
  };
  // One day against one already sent is no more, so the box starts empty and the sent attendance
  // stays. Two days against one are more, so it starts ticked and the backend ends with 2.
  expect(await sendWith(['2026-10-06'])).toBe(false);
  expect(await sendWith(['2026-10-06', '2026-10-08'])).toBe(true);
  await waitFor(() => expect(sent().journal.registre).toMatchObject({ jours_renseignes: 2 }));
});
