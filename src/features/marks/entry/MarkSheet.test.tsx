/*
 * Takes the sheet of one pupil through two subjects: D has no mark yet, M has 30 out of 40. In
 * place of storage, `save` either answers with `refusal` or adds to `saved`, and `erase` hands
 * over its `restored` callback. The steps build on each other, so their order matters.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../../testing/library';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { touch } from '../../../../testing/touch';
import { appView } from '../../../app';
import { MarkSheet } from './MarkSheet';

test('the marks of a pupil are typed, refused, replaced and erased one after the other', async () => {
  const { app } = startServices(testBackend());
  render(appView(app, () => null));
  const saved: unknown[] = [];
  // Read at the time of each save, so the test can switch the refusal on and off between two
  // touches.
  let refusal: string | undefined;
  // Replaced by the `restored` callback once a mark is erased; calling it plays the tap on «
  // Annuler ».
  let takeBack = () => {};
  // Settles when the sheet closes, hence awaited only after « Enregistrer ».
  const closed = app.navigator.show(
    <MarkSheet
      label="Compo. 1"
      marks={[
        { key: 'D', subject: 'Dictee', total: 20 },
        { key: 'M', subject: 'Mathematiques', total: 50 },
      ]}
      markOf={(key) => (key === 'M' ? { value: 30, total: 40 } : undefined)}
      save={async (key, mark, { total, seen }) => refusal ?? void saved.push([key, mark, total, seen])}
      erase={async (_, __, { restored }) => void (takeBack = restored)}
    />,
  );
  const text = (testId: string) => screen.getByTestId(testId).textContent;
  // Bare clicks without pointer events; `touchKey` is for the steps where the moment and the kind
  // of event count.
  const type = (...keys: string[]) => keys.forEach((key) => fireEvent.click(screen.getByTestId(`touche_${key}`)));
  const touchKey = (key: string, moment: number, events?: string[]) =>
    touch(screen.getByTestId(`touche_${key}`), moment, events && { events });
  await screen.findByText('Compo. 1 · sur 20');
  expect([text('feuille_matiere'), text('feuille_avis'), text('touche_suivant')]).toEqual(['Dictée', '', 'Suivant']);
  expect(screen.queryByTestId('effacer_note')).toBeNull();

  refusal = 'Note non enregistrée : La mémoire du téléphone est pleine.';
  // The refused 12 stays typed: the next touch of « Suivant » stores it without typing it again.
  type('1', '2', 'suivant');
  await screen.findByText(refusal);
  refusal = undefined;
  const moment = 1_000_000;
  touchKey('suivant', moment, ['pointerdown']);
  touchKey('suivant', moment + 80, ['pointerdown']); // again, while the mark is being stored
  await screen.findByText('Tapez la nouvelle note pour remplacer 30.');
  for (const finger of [moment, moment + 80]) touchKey('suivant', finger, ['pointerup', 'click']); // on « Terminer » by now
  // of a screen reader, which may pretend to have a finger
  touch(screen.getByTestId('touche_suivant'), moment + 90, { events: ['click'], detail: 0 });
  touchKey('suivant', moment + 117); // the same finger trembles
  // Two fingers on « Suivant » gave a single save: 12 out of 20, with `undefined` because no mark
  // was there before.
  expect([saved, text('touche_suivant')]).toEqual([[['D', 12, 20, undefined]], 'Terminer']);
  expect(text('feuille_note')).toBe('30 / 40'); // given before the class changed the total

  // two thumbs overlap: the one below leaves first, and draws nothing away
  touch(screen.getByTestId('effacer_note'), moment + 2000, { events: ['pointerdown'] });
  touch(screen.getByTestId('feuille_note'), moment + 1900, { events: ['pointerup'], clientY: 300 });
  fireEvent.click(screen.getByTestId('effacer_note'));
  // With the mark gone its own total of 40 goes too, and the 50 of the subject applies.
  await waitFor(() => expect([text('feuille_note'), screen.queryByTestId('effacer_note')]).toEqual(['– / 50', null]));
  takeBack(); // « Annuler »
  await waitFor(() => expect(text('feuille_note')).toBe('30 / 40'));
  // The first digit starts a new mark instead of extending the 30 on show.
  type('3', '1');
  expect(text('feuille_note')).toBe('31 / 40');
  type('enregistrer');
  await closed;
  // The last value, 30, is the mark that 31 replaced; the total is still the 40 on which it was
  // given.
  await waitFor(() => expect(saved).toEqual([['D', 12, 20, undefined], ['M', 31, 40, 30]])); // prettier-ignore
});
