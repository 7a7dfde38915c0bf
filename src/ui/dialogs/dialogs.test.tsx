/*
 * Checks the text question and the form dialog inside a drawn application: what they answer, when
 * they ask before closing, and where the focus goes. A dialog is opened through the navigator, its
 * promise is held while the test types and taps, and it is awaited only at the end, since it
 * settles when the dialog closes. Time passes on the phone's own clock where a test needs it.
 */
import { cleanup, fireEvent, waitFor } from '@testing-library/react';
import { School } from 'lucide';
import { NoConnectionError } from '../../core/errors';
import { BegunWork } from '../../data/begunWork';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { SearchField } from '../fields/SearchField';
import { TextField } from '../fields/TextField';
import { FormDialogFrame } from './FormDialogFrame';
import { askText } from './TextInputDialog';

test('a text is answered without the blanks around it; blanks alone are told, and the field waits', async () => {
  const { screen, navigator } = showInApplication(null);
  const answer = askText(navigator, { title: 'Motif', label: 'Motif (obligatoire)', confirm: 'Envoyer' });
  const field = await screen.findByLabelText('Motif (obligatoire)');
  fireEvent.change(field, { target: { value: '   ' } });
  // Takes the focus away first, so that finding it on the field afterwards proves that the refused
  // tap brought it back.
  field.blur();
  fireEvent.click(screen.getByText('Envoyer'));
  await screen.findByText("Écrivez d'abord votre texte.");
  expect(document.activeElement).toBe(field);
  fireEvent.change(field, { target: { value: '  Absent trop souvent ' } });
  fireEvent.click(screen.getByText('Envoyer'));
  expect(await answer).toBe('Absent trop souvent');
});

test('a text that could not be sent is still there, to be sent again', async () => {
  const { screen, navigator } = showInApplication(null);
  // Fails at the first call and succeeds from the second on, so one dialog goes through both
  // outcomes.
  const send = vi.fn<() => Promise<void>>().mockRejectedValueOnce(new NoConnectionError()).mockResolvedValue(undefined);
  const answer = askText(navigator, { title: 'Motif', label: 'Votre texte', confirm: 'Envoyer', send });
  fireEvent.change(await screen.findByLabelText('Votre texte'), { target: { value: 'Absent' } });
  fireEvent.click(screen.getByText('Envoyer'));
  // The dialog closes only after a successful sending, so the same button can be tapped again.
  await screen.findByText(/^Pas de connexion/);
  fireEvent.click(screen.getByText('Envoyer'));
  expect(await answer).toBe('Absent');
  // Both calls carry the same text: the failure neither emptied nor changed it.
  expect(send.mock.calls).toEqual([['Absent'], ['Absent']]);
});

test('a long text is there again where the phone ended the application, and gone once it is given up', async () => {
  const { phone, navigator, screen } = showInApplication(null);
  // The phone and the word 'motif' are all that the first and the second start have in common, so
  // a text that comes back was kept there.
  const question = { title: 'Motif', label: 'Votre texte', confirm: 'Envoyer', begun: new BegunWork(phone, 'motif') };
  void askText(navigator, question);
  fireEvent.change(await screen.findByLabelText('Votre texte'), { target: { value: 'Absent' } });
  await phone.clock.advance(500);

  // The first application is not taken down, so its field is still in the document beside the new
  // one. That is why the last match is read below.
  const later = showInApplication(null);
  const again = { ...question, begun: new BegunWork(phone, 'motif') };
  const answer = askText(later.navigator, again);
  expect((await screen.findAllByLabelText<HTMLInputElement>('Votre texte')).at(-1)!.value).toBe('Absent');
  // Not awaited, because leaving begun work first brings up a question, which the next line
  // answers.
  void later.navigator.back();
  fireEvent.click(await screen.findByRole('button', { name: 'Quitter' }));
  expect(await answer).toBeUndefined();
  // The kept text may be removed a little after the answer has come, hence the waiting.
  await waitFor(() => expect(again.begun.read()).toBeUndefined());
});

test('the focus goes back to what asked, though a field took it at once', async () => {
  const { screen, navigator } = showInApplication(<button type="button">Renommer</button>);
  const button = screen.getByRole('button', { name: 'Renommer' });
  // The button needs the focus before the dialog opens, else there would be nothing to give it
  // back to.
  button.focus();
  void askText(navigator, { title: 'Nom', label: 'Nouveau nom', confirm: 'Valider' });
  const field = await screen.findByLabelText('Nouveau nom');
  await waitFor(() => expect(document.activeElement).toBe(field));
  await navigator.back();
  await waitFor(() => expect(document.activeElement).toBe(button));
});

/**
 * A form with as many texts as asked, each beginning as 'EPP 1', and a search field whose value
 * stays empty. The search is there to show that typing in it does not count as unsaved work.
 */
const Typed = ({ count = 1 }) => {
  const [texts, setTexts] = useState<readonly string[]>(Array.from({ length: count }, () => 'EPP 1'));
  return (
    <FormDialogFrame icon={School} title="École" subtitle="…">
      {texts.map((text, at) => (
        <TextField key={at} label={`Texte ${at}`} value={text} onChange={(next) => setTexts(texts.with(at, next))} />
      ))}
      <SearchField hint="Rechercher" value={''} onChange={() => {}} found={() => 0} />
    </FormDialogFrame>
  );
};

// Going back asks as soon as one text was changed, while « Annuler » asks only where more would be
// lost: several texts, or a long one. The long text here has 21 × 9 = 189 characters, against 5 in
// 'EPP 2'.
test.each([
  { what: 'nothing was typed', typed: [], back: 'closes', cancel: 'closes' },
  { what: 'only a search was', typed: ['Rechercher'], back: 'closes', cancel: 'closes' },
  { what: 'one short text was', typed: ['Texte 0'], back: 'asks', cancel: 'closes' },
  {
    what: 'a long text was',
    typed: ['Texte 0'],
    text: 'Un long commentaire. '.repeat(9),
    back: 'asks',
    cancel: 'asks',
  },
  { what: 'several were', typed: ['Texte 0', 'Texte 1'], back: 'asks', cancel: 'asks' },
])('a form where $what: back $back, « Annuler » $cancel', async ({ typed, text = 'EPP 2', ...expected }) => {
  // Both ways out are tried on a fresh application, which is taken down at the end of the round so
  // that the next one finds each label once.
  for (const way of ['back', 'cancel'] as const) {
    const { screen, navigator, phone } = showInApplication(null);
    const answer = navigator.show(<Typed count={2} />);
    for (const label of typed) {
      const field = await screen.findByLabelText(label);
      field.focus();
      fireEvent.change(field, { target: { value: text } });
    }
    // Awaited for the back button too: where nothing is typed, this is what makes sure that the
    // dialog is drawn.
    const cancel = await screen.findByRole('button', { name: 'Annuler' });
    if (way === 'back') phone.back();
    else fireEvent.click(cancel);
    // An unexpected question fails the test as well: nobody would tap « Quitter », and the answer
    // below would never come.
    if (expected[way] === 'asks') fireEvent.click(await screen.findByRole('button', { name: 'Quitter' }));
    // The two ways stay distinct for the caller: going back gives no answer, « Annuler » gives a
    // no.
    expect(await answer).toBe(way === 'back' ? undefined : false);
    expect(navigator.holdsUnsavedWork).toBe(false);
    cleanup();
  }
});

test('nothing is added before it can be, and « Fermer » answers no', async () => {
  const { screen, navigator } = showInApplication(null);
  const answer = navigator.show(
    <FormDialogFrame
      icon={School}
      title="Ajouter une école"
      subtitle="Renseignez votre établissement."
      unavailable="Indiquez le nom."
    >
      {null}
    </FormDialogFrame>,
  );
  // This tap must leave the dialog open. Had it answered, the promise would already be settled and
  // « Fermer » could not turn it into false.
  fireEvent.click(await screen.findByRole('button', { name: 'Ajouter' }));
  fireEvent.click(screen.getByRole('button', { name: 'Fermer' }));
  expect(await answer).toBe(false);
});
