/*
 * Runs two phones against one backend whose class lists each child twice, once imported and once
 * typed, and lets each phone put the doubles away before it learns of the other's work. Marks are
 * split between the two copies on the backend, while each phone notes its own call, absence and
 * kit under a different copy. Her sending is blocked until she is done, so his phone decides
 * without her operations. After both have synchronised, each phone must show only the imported
 * children, carrying what was noted under either copy.
 */
import { expect, test } from 'vitest';
import { firstVersion } from '../../../../backend/data/records';
import { unreachable } from '../../../../backend/http/trouble';
import { openWithClass } from '../../../../testing/openWithClass';
import { joinAccount, takeAccount } from '../../../../testing/secondPhone';
import { startApplication } from '../../../../testing/startApplication';
import { emptyRegister, isInClassOn, pupilsById } from '../../../data/attendanceRegister';
import { loadSchools } from '../../../data/client/schoolData';
import { readClassMarks } from '../../../data/mainStore/reading';
import { saveRegisterRecord } from '../../../data/registerStore';
import { readRegister } from '../../calendar';
import { readPupilDistributionEntry } from '../../handouts/distributionEntry';
import { openedDistributions } from '../../handouts/openDistribution';
import { activeClassOf, classHub, openClassDetail } from '../../schools';

type Phone = Awaited<ReturnType<typeof startApplication>>;

test.each(['more was known of the imported ones', 'both lists say the same'])(
  'two phones put the doubles away before they hear of each other, and each child stays once, with all that was noted: %s',
  async (which) => {
    const hers = await openWithClass();
    const { backend, sample } = hers;
    const { data } = backend;
    const imported = sample.pupils;
    // In the first case the typed copies lose matricule and birth date, so the imported ones know
    // more. In the second this is false, which spreads to nothing, and the copies differ from the
    // imported pupils by their identifier alone.
    const less = which.startsWith('more') && { matricule: '', date_naissance: '' };
    const typed = imported.map((pupil) => ({ ...pupil, ...less, student_id: `${pupil.student_id}-typed` }));
    const [aya] = imported;
    // The marks to keep are picked before both tables are emptied, and the keys are copied into an
    // array before the deletions begin. Mathematiques goes back under the imported identifiers,
    // Dictee under the typed ones, and other subjects stay out. Three pupils with two subjects
    // give the 6 marks expected at the end.
    data.transaction(() => {
      for (const pupil of typed) data.pupils.set(pupil.student_id, firstVersion(pupil));
      const marks = data.marks.all().filter(({ record }) => record?.type_evaluation === 'Composition 1');
      for (const table of [data.marks, data.appreciations])
        for (const key of [...table.entries()].map(([key]) => key)) table.delete(key);
      // one subject was marked on each phone
      for (const { key, record, ...mark } of marks) {
        // The filter above lets through only marks whose record has a type_evaluation, so the
        // record is there.
        const { student_id, discipline } = record!;
        if (discipline === 'Mathematiques') data.marks.set(key, { ...mark, key, record });
        if (discipline !== 'Dictee') continue;
        // The replacement is given as a function so that a dollar sign in an identifier would be
        // taken literally. The key has to change along with the student_id inside the record.
        const [id, other] = [`${student_id}-typed`, key.replace(student_id, () => `${student_id}-typed`)];
        data.marks.set(other, { ...mark, key: other, record: { ...record!, student_id: id } });
      }
    });
    // Her classes are loaded only now, once the backend holds the doubles.
    await hers.app.service(classHub).load();
    const his = await startApplication(backend);
    await joinAccount(his.app, hers.app);
    await takeAccount(his.app);
    await loadSchools(his.app.api);
    await his.app.service(classHub).load();

    const entryOn = async ({ app }: Phone) => (await app.service(classHub).classes()).entries[0]!;
    const kitsOn = async (phone: Phone) => phone.app.service(openedDistributions)('kits', await entryOn(phone));
    /** On this day the first of them was absent, and had a kit. */
    const note = async (phone: Phone, pupils: typeof imported, day: string) => {
      // The register and the kit are both written under the first pupil's identifier. She passes
      // the typed pupils and he the imported ones, so her notes have to move to another identifier
      // when the doubles go, while his are already in place.
      const { platform, identity } = phone.app;
      const pupilId = pupils[0]!.student_id;
      const known = pupils.map(({ student_id, nom }) => ({ id: student_id, name: nom!, sex: '' as const }));
      const register = {
        ...{ ...emptyRegister, pupils: pupilsById(known), calls: new Map([[day, 'validé' as const]]) },
        absences: new Map([['x', { pupilId, day, value: 2 as const, justified: false }]]),
      };
      const { classroom_id } = sample.classes[0]!;
      await saveRegisterRecord(platform.texts, classroom_id, register, await identity.getDeviceId());
      await (await kitsOn(phone)).change(() => ({ [pupilId]: readPupilDistributionEntry({ recu: true }) }));
    };
    await note(hers, typed, '2026-10-02');
    await note(his, imported, '2026-10-05');

    const putAway = async (phone: Phone) => {
      await takeAccount(phone.app);
      // Opening is not awaited, because the taps that follow act on the screen while it is open.
      void openClassDetail(phone.app, await entryOn(phone));
      await phone.tap('Ranger les doublons');
      await phone.screen.findByText('Ranger 3 doublons ?');
      await phone.tap('Ranger');
      await phone.told('3 doublons dans la corbeille.');
    };
    // Sending operations fails from here until online() is called, so her choice stays on her
    // phone while she puts the doubles away.
    const online = backend.trouble.begin(unreachable, 'POST /sync/operations');
    await putAway(hers);
    online();
    await putAway(his);
    // By now the backend can be reached again, and his phone sends what it has and hears of the
    // rest.
    await his.app.sync.requestSync();

    // Gathers what a phone holds into one plain value that can be compared. Marks count only if
    // their pupil is still in the class list, so a mark left under a double that was put away
    // would lower the number.
    const onPhone = async (phone: Phone) => {
      const { schoolId, schoolYear, record } = await entryOn(phone);
      const store = (await phone.app.api.getMainStore())!;
      const { notes } = await readClassMarks(store, record.classroom_id, schoolId, schoolYear);
      const register = (await readRegister(phone.app, activeClassOf(await entryOn(phone))))!;
      const ids = record.eleves.map(({ student_id }) => student_id);
      return {
        pupils: record.eleves.map(({ student_id, matricule }) => [student_id, matricule]),
        marks: notes.filter(({ student_id }) => ids.includes(student_id)).length,
        called: [...register.calls.keys()].map((day) => [
          day,
          [...register.pupils.values()]
            .filter((pupil) => isInClassOn(pupil, day))
            .map(({ id }) => id)
            .toSorted(),
        ]),
        absent: Array.from(register.absences.values(), ({ pupilId }) => pupilId),
        kit: (await kitsOn(phone)).current.value[aya!.student_id]?.recu,
        sync: phone.app.sync.status.value?.state,
      };
    };
    const ids = imported.map(({ student_id }) => student_id);
    // The register expected on each phone has only the day that was called on that phone, whereas
    // the marks of both subjects are expected on both.
    for (const [phone, day] of [
      [hers, '2026-10-02'],
      [his, '2026-10-05'],
    ] as const) {
      await takeAccount(phone.app);
      await phone.app.sync.requestSync();
      await phone.app.service(classHub).load();
      // The whole state is read again until it matches, since the changes may arrive after the
      // calls above have returned. The matricule must be the imported one in both cases, and the
      // kit is looked up under the imported identifier, though she noted it under the typed one.
      await expect
        .poll(() => onPhone(phone))
        .toEqual({
          pupils: imported.map(({ student_id, matricule }) => [student_id, matricule]),
          ...{ marks: 6, called: [[day, ids.toSorted()]], absent: [aya!.student_id], kit: true, sync: 'aJour' },
        });
    }
    // She hears of his work too, although she had put the same three away herself.
    expect(hers.app.navigator.messages.offered.value?.text).toBe('3 doublons ont été rangés sur votre autre appareil.');
  },
);
