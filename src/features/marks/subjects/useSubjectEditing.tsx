/*
 * Holds the state of the subject editing screen and gives it the actions that change it. Each
 * action asks its question or opens its dialog, then puts a new state made by the pure steps of
 * `editing`. `opened` is the fixed reference: comparing with it tells whether there is anything to
 * lose, and which changes are the teacher's own when they are merged with what the class holds by
 * then. Unsaved changes are handed over as begun work and taken up again when the screen opens;
 * `save` writes the class first and only then turns to the marks.
 */
import { useState } from 'react';
import { useApp } from '../../../app';
import { subjectDisplayName } from '../../../core/evaluations';
import { networkErrorMessage } from '../../../core/failureMessages';
import type { CustomTotals } from '../../../core/evaluations';
import { classLevelOf } from '../../../core/levels';
import { BegunWork } from '../../../data/begunWork';
import { updateClass } from '../../../data/client/schoolEdits';
import { readClassMarks, readStoreSnapshot } from '../../../data/mainStore/reading';
import type { ClassRecord } from '../../../data/records';
import { askToLeave } from '../../../ui/askToLeave';
import { confirm } from '../../../ui/ConfirmDialog';
import { useBegunWork } from '../../../ui/useBegunWork';
import { useBackAnswer, useLeaveGuard, useRoute } from '../../../ui/navigator';
import { NewSubjectDialog, TotalDialog } from './dialogs';
import { offerToCorrectTotals } from './offerToCorrectTotals';
import {
  backToLevel,
  changedIn,
  changeSetOf,
  editedList,
  maxSubjects,
  moveUp,
  proposedTotal,
  startEditing,
  withList,
  type SubjectTotal,
} from './editing';

/** What becomes of the marks of a subject that is taken out. */
const marksStay =
  "Les notes déjà saisies restent enregistrées. Dans une évaluation où plus de la moitié de la classe a déjà sa note, elles comptent toujours et peuvent être corrigées ; pour qu'elles ne comptent plus, effacez-les.";

/** `avant`: what they were as the screen was opened. */
interface BegunTotals extends CustomTotals {
  readonly avant?: CustomTotals;
}

/** What the teacher changes of the subjects, with the questions that go with it; nothing is kept before `save`. */
export function useSubjectEditing(schoolId: string, schoolClass: ClassRecord) {
  const app = useApp();
  const { api, platform } = app;
  const { navigator, close, showTimedMessage } = useRoute();
  const level = classLevelOf(schoolClass) ?? '';
  // Kept in state so that a later `schoolClass` does not move the reference from which changes are
  // measured.
  const [opened] = useState(() => startEditing(level, schoolClass.baremes_personnalises));
  // The level is part of the key: work begun while the class had another level is not taken up on
  // this one's subjects.
  const [begun] = useState(() => new BegunWork(platform, `matieres_commencees_${schoolClass.classroom_id}_${level}`));
  const [resumed] = useState(() => begun.read() as BegunTotals | undefined);
  // Only what the begun work changed since `avant` is put on the class as it is now. If Dictee
  // went from 20 to 30 in the begun work and Lecture has since become 15 on the class, the screen
  // opens with both 30 and 15. Without `avant`, the work is compared with the class as opened.
  const [state, setState] = useState(() =>
    resumed
      ? changedIn(opened, startEditing(level, resumed), resumed.avant ? startEditing(level, resumed.avant) : opened)
      : opened,
  );
  const [saving, setSaving] = useState(false);
  const list = editedList(state);
  const isSame = ({ classroom_id }: ClassRecord) => classroom_id === schoolClass.classroom_id;
  // Moving between compositions and monthly compositions changes `kind` alone, which is no change
  // to save.
  const changed = JSON.stringify({ ...state, kind: opened.kind }) !== JSON.stringify(opened);
  // `avant` is stored along with the changes because the class may be different when they are
  // resumed; without it, older values could not be told from the teacher's own.
  useBegunWork(begun, changed && { ...changeSetOf(state), avant: changeSetOf(opened) });
  // `changed` stays true after a successful save, and `saving` is not set back there, so
  // `close(true)` raises no question about leaving.
  useLeaveGuard(changed && !saving, () => askToLeave(navigator, begun));
  useBackAnswer(false);

  return {
    ...{ level, state, setState, list, saving, changed, isResumed: resumed !== undefined },
    moveUp: (index: number) => setState(moveUp(state, index)),
    changeTotal: async (index: number) => {
      const total = await navigator.show<number>(<TotalDialog {...list[index]!} />);
      if (total !== undefined) setState(withList(state, list.with(index, { ...list[index]!, total })));
    },
    remove: async (index: number) => {
      if (list.length === 1) return showTimedMessage('Il faut garder au moins une matière.');
      const agreed = await confirm(navigator, {
        title: `Retirer ${subjectDisplayName(list[index]!.subject)} ?`,
        text: marksStay,
        yes: 'Retirer',
        danger: true,
      });
      // Only the list gets shorter; no mark is touched.
      if (agreed) setState(withList(state, list.toSpliced(index, 1)));
    },
    add: async () => {
      if (list.length >= maxSubjects) return showTimedMessage(`Au plus ${maxSubjects} matières.`);
      // The marks are read so that a subject taken out earlier can come back under the very name
      // its marks carry. Without a store, `marked` is empty and the dialog still opens.
      const store = await api.getMainStore();
      const year = schoolClass.annee_scolaire ?? '';
      const marks = store && (await readClassMarks(store, schoolClass.classroom_id, schoolId, year)).notes;
      const marked = [...new Set(marks?.map(({ discipline }) => discipline))];
      const added = await navigator.show<SubjectTotal>(
        <NewSubjectDialog list={list} marked={marked} usualTotal={proposedTotal(level)} />,
      );
      if (added) setState(withList(state, [...list, added]));
    },
    reset: async () => {
      const agreed = await confirm(navigator, {
        title: 'Revenir aux matières du niveau ?',
        text: `Les matières et les totaux du ${level} seront remis, pour les compositions et les compositions mensuelles. ${marksStay}`,
        yes: 'Rétablir',
        danger: true,
      });
      // The averaging base and the chosen kind are kept, and the class itself changes only with
      // `save`.
      if (agreed) setState(backToLevel(state));
    },
    save: async () => {
      setSaving(true);
      try {
        const place = { schoolId, classId: schoolClass.classroom_id };
        const store = await api.getMainStore();
        // The class is read again just before writing, as it may have been changed elsewhere since
        // the screen opened; if it isn't found, `opened` serves instead.
        const current = store && (await readStoreSnapshot(store, schoolId))?.classes.find(isSame);
        const before = current ? startEditing(level, current.baremes_personnalises) : opened;
        // Here `before` is the class as stored now, and `opened` the common starting point. If
        // both subjects were on 20, with Dictee put on 30 here and Lecture on 10 elsewhere, the
        // class gets 30 and 10.
        const now = changeSetOf(changedIn(before, state, opened));
        await updateClass(api, place, { baremes_personnalises: now });
        // Forgotten only once the class is written: a failed update leaves the begun work to be
        // resumed.
        begun.forget();
        const schoolYear = schoolClass.annee_scolaire ?? '';
        const totals = { before: changeSetOf(before), now };
        // The class is already saved at this point, so a failure on the marks gets its own message
        // and the screen still closes.
        await offerToCorrectTotals(app, { ...place, schoolYear, level }, totals).catch((failure: unknown) =>
          showTimedMessage(`Des notes gardent leur ancien total. ${networkErrorMessage(failure)}`),
        );
        close(true);
      } catch (failure) {
        // Editing goes on with the state untouched, and the question on leaving applies again.
        setSaving(false);
        showTimedMessage(`Échec de l'enregistrement. ${networkErrorMessage(failure)}`);
      }
    },
  };
}
