/*
 * Runs several phones against one test backend to check what joining accounts does to classes,
 * schools and devices, and when it is refused. Each phone starts with its own school and goes
 * through the real account service, so sending, taking the session and typing a code happen in the
 * order the app uses. The account is open on one phone at a time, which is why the helpers take
 * the session before they read classes or make a code. Faults injected into single routes stand
 * for a network that fails midway.
 */
import { expect, test } from 'vitest';
import { answerLost, unreachable } from '../../../backend/http/trouble';
import { joinAccount } from '../../../testing/secondPhone';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { eraseMark, saveMark } from '../../data/client/markEdits';
import { archiveClass, restoreClass } from '../../data/client/schoolEdits';
import { loadTrash } from '../../data/client/trash';
import { createPupilLocally } from '../../data/mainStore/pupilEdits';
import { createClassLocally, createSchoolLocally } from '../../data/mainStore/schoolEdits';
import { teacherProfile } from '../../data/teacherProfile';
import { activeSchool, classHub } from '../schools';
import { account } from './account';

type Backend = ReturnType<typeof testBackend>;

/** A phone with the school of its profile. */
async function newPhone(backend: Backend, annee_scolaire = '2026-2027') {
  const { app } = startServices(backend);
  const store = (await app.api.getMainStore(true))!;
  const schoolId = await createSchoolLocally(store, { nom: 'EPP 1', annee_scolaire });
  await app.sync.requestSync();
  const service = app.service(account);
  return {
    app,
    account: service,
    // Requests no sync, so the class and its pupil wait on this phone until a test syncs or joins.
    // Answers the pupil's id, by which a test can look the pupil up in the backend.
    async addClass(nom = 'CM1 A') {
      const id = await createClassLocally(store, schoolId, { nom, niveau: 'CM1', annee_scolaire });
      return createPupilLocally(store, schoolId, id, { nom: 'Yao', prenoms: 'Awa' });
    },
    /** Types a code there, as the screen does. */
    join: async (code: string, { identity } = { identity: '' }) =>
      service.useLinkCode(code, identity || (await service.fetchAccountDevices()).identity),
    // Reading has a side effect: it opens the account on this phone, and so takes it from the
    // phone that had it. The count of schools comes first, then the class names, as in `['1
    // écoles', 'CM1 A']`.
    async classes() {
      await service.takeSessionHere();
      await app.service(activeSchool).refreshActiveSchool();
      await app.service(classHub).load();
      const { schools, entries } = await app.service(classHub).classes();
      return [`${schools.length} écoles`, ...entries.map(({ record }) => record.nom!)];
    },
  };
}

test('a phone joins an account only once the backend knows what was typed there, and names what it does not', async () => {
  const backend = testBackend();
  const [first, second] = [await newPhone(backend), await newPhone(backend, '2027-2028')];
  const { code } = await first.account.createLinkCode();
  // Blocks just the route that sends typed changes. The joining therefore stops in useLinkCode
  // before the code is used, which is why the same code still works once the fault ends.
  const online = backend.trouble.begin(unreachable, 'POST /sync/operations');
  const pupil = await second.addClass();
  await expect(second.join(code)).rejects.toThrow('sur le serveur : 1 classe, 1 élève (CM1 A). Ouvrez');
  online();
  await second.join(code);
  // Both phones made a school, but the first one's has no class, and a single school is left after
  // the joining.
  expect(await second.classes()).toEqual(['1 écoles', 'CM1 A']);
  expect(backend.data.pupils.get(pupil)).toBeDefined();
});

test.each(['new', 'old'])(
  'after a reset the classes are on both phones, whichever gives the code: the %s one',
  async (giver) => {
    const backend = testBackend();
    const [lost, old] = [await newPhone(backend), await newPhone(backend)];
    await lost.addClass('CE1');
    await joinAccount(old.app, lost.app);
    await old.classes();
    await old.addClass();
    await old.app.sync.requestSync();
    await lost.account.takeSessionHere(); // it was in use there before it was reset

    // Stands for the lost phone after its reset: it starts over with a new school and nothing of
    // what it had before.
    const reset = await newPhone(backend);
    // The lost phone took the session above, so the old one must take it back before it can give a
    // code. When the new phone gives the code, the old one stays without the session, and
    // useLinkCode has to take it before CM2 can be sent.
    if (giver === 'old') await old.account.takeSessionHere();
    await old.addClass('CM2'); // typed while the account is open on a phone that exists no more
    const [gives, joins] = giver === 'new' ? [reset, old] : [old, reset];
    await joins.join((await gives.account.createLinkCode()).code);
    // Added after the joining, to show that later work is shared too. The loop reads the old phone
    // first so that CP1 is sent before the reset phone looks; its second turn shows that nothing
    // was lost when the account moved away and back. Sets are compared because the order of the
    // classes does not matter here.
    await old.addClass('CP1');
    // the empty school of the reset phone is put away
    for (const phone of [old, reset, old])
      expect(new Set(await phone.classes())).toEqual(new Set(['2 écoles', 'CE1', 'CM1 A', 'CM2', 'CP1']));
    // The empty school has gone without becoming something the teacher could restore.
    expect((await loadTrash(old.app.api)).value.ecoles).toEqual([]);
  },
);

test('of two schools of one name the one whose last class is put away goes with it, and comes back with it', async () => {
  const backend = testBackend();
  const [first, second] = [await newPhone(backend), await newPhone(backend)];
  await first.addClass('CE1');
  await second.addClass('CE2');
  await first.app.sync.requestSync();
  await second.join((await first.account.createLinkCode()).code);
  expect(await second.classes()).toEqual(['2 écoles', 'CE1', 'CE2']);
  const { api } = second.app;
  // Index 1 is CE2, by the order just asserted: the only class of the second phone's school.
  const { schoolId, record } = (await second.app.service(classHub).classes()).entries[1]!;
  const place = { schoolId, classId: record.classroom_id };
  // Kept without `bareme`, so that the same object serves both to save the mark and to erase it.
  const mark = {
    ...{ school_id: schoolId, classroom_id: place.classId, student_id: record.eleves[0]!.student_id, niveau: 'CM1' },
    ...{ annee_scolaire: '2026-2027', type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue: 5 },
  };
  await saveMark(api, { ...mark, bareme: 20 });
  // Sends the mark before it is erased, so the trash must count 0 marks for a class that did have
  // one on the backend.
  await second.app.sync.requestSync();
  await eraseMark(api, mark);
  await archiveClass(api, place);
  expect(await second.classes()).toEqual(['1 écoles', 'CE1']);
  // The school left together with its last class, yet the trash lists only the class; restoring
  // that class is what brings the school back.
  expect((await loadTrash(api)).value).toMatchObject({
    ecoles: [],
    classes: [{ nom: 'CE2', nb_eleves: 1, nb_notes: 0 }],
  });
  await restoreClass(api, place);
  expect(await second.classes()).toEqual(['2 écoles', 'CE1', 'CE2']);

  // Puts the school away a second time. A class then created in it brings the school back with CM1
  // alone, while CE2 stays in the trash.
  await archiveClass(api, place);
  const fields = { nom: 'CM1', niveau: 'CM1', annee_scolaire: '2026-2027' };
  await createClassLocally((await api.getMainStore())!, schoolId, fields); // on a phone that has not heard of it
  await second.app.sync.requestSync();
  expect(await second.classes()).toEqual(['2 écoles', 'CE1', 'CM1']);
});

test('a phone that has joined without hearing of it says so, at once or when the code is typed again', async () => {
  const backend = testBackend();
  const [first, second] = [await newPhone(backend), await newPhone(backend)];
  // Must be read before the joining: useLinkCode compares this identity with the current one to
  // tell whether the phone has changed accounts.
  const before = await second.account.fetchAccountDevices();
  const { code } = await first.account.createLinkCode();
  const { identity } = await first.account.fetchAccountDevices();
  // Two faults together: the answer to the joining is lost, and the device list that useLinkCode
  // would then consult is unreachable. With neither to go by, it can only pass the network failure
  // on.
  backend.trouble.once(answerLost, 'POST /compte/liaison/utiliser');
  const offline = backend.trouble.begin(unreachable, 'GET /compte/appareils');
  await expect(second.join(code, before)).rejects.toThrow(/^Pas de connexion/);
  offline();
  // The code is typed again with the identity from before. Should the backend refuse it this time,
  // the device list now shows another identity, and useLinkCode answers with that state instead of
  // the refusal.
  expect(await second.join(code, before)).toMatchObject({ identity, deviceCount: 2 });
});

/** Phones that say whose they are. */
function teachers() {
  const backend = testBackend();
  const named = async (fullName: string) => {
    const phone = await newPhone(backend);
    const profile = phone.app.service(teacherProfile);
    await profile.saveTeacherProfileFields({ fullName });
    return phone;
  };
  type Named = Awaited<ReturnType<typeof named>>;
  // The giving phone takes the session first, because an earlier joining may have left the account
  // open on another phone.
  const join = async (typing: Named, giving: Named) => {
    await giving.account.takeSessionHere();
    return typing.join((await giving.account.createLinkCode()).code);
  };
  return { named, join };
}

test('who stands in for a teacher joins her to no third one, whichever phone gives the code; her own phones are joined as ever', async () => {
  const { named, join } = teachers();
  const [awa, standIn, own] = [await named('KOFFI Awa'), await named('TRAORE Salif'), await named('KOFFI Awa Marie')];
  await join(own, awa);
  await join(standIn, awa);
  const sharedWith = async ({ account: service }: typeof awa) =>
    service.sharedWith(await service.fetchAccountDevices());
  expect([await sharedWith(standIn), await sharedWith(own)]).toEqual(['KOFFI Awa', 'TRAORE Salif']);

  const bakary = await named('BAMBA Bakary');
  await expect(join(standIn, bakary)).rejects.toThrow('les vôtres aussi ne seront alors plus que chez KOFFI Awa');
  await expect(join(bakary, standIn)).rejects.toThrow("les classes d'un autre enseignant, que vous auriez aussi");
  // nobody's next phone is a stranger's, nor whoever stands in for her after him
  await join(own, await named('KONAN Awa'));
  await join(await named('Salif Traoré'), standIn);
  expect(await join(await named('YAO Aya'), own)).toMatchObject({ deviceCount: 6 });

  // sold without a reset: the seller's other phones still have the account
  const [sold, next] = [await named('BAMBA Bakary'), await named('DIALLO Moussa')];
  await join(sold, bakary);
  // The phone now bears the same name as the buyer's next one, but its account still includes the
  // first BAMBA Bakary phone. The matching name must not be enough to let the two join.
  await sold.app.service(teacherProfile).saveTeacherProfileFields({ fullName: 'DIALLO Moussa' });
  await expect(join(sold, next)).rejects.toThrow('les classes de BAMBA Bakary');
  await expect(join(next, sold)).rejects.toThrow("les classes d'un autre enseignant");
});

test('an account that two teachers share joins no third one who has classes, whoever made the first code', async () => {
  const { named, join } = teachers();
  // Syncs at once, so that the backend has the class before any joining is tried.
  const withClass = async (name: string) => {
    const phone = await named(name);
    await phone.addClass(`CM1 ${name}`);
    await phone.app.sync.requestSync();
    return phone;
  };
  const [standIn, awa, bakary] = [
    await withClass('TRAORE Salif'),
    await withClass('KOFFI Awa'),
    await withClass('BAMBA Bakary'),
  ];
  await join(awa, standIn);
  // The lookahead also fails the test if the message speaks of a reset anywhere after its opening
  // words.
  const refusal = /^Deux enseignants partagent déjà les classes(?!.*réinitialis)/i;
  await expect(join(standIn, bakary)).rejects.toThrow(refusal);
  await expect(join(bakary, standIn)).rejects.toThrow(refusal);
  // Two refusals, one in each direction, must leave Bakary with just his own school and class.
  expect(await bakary.classes()).toEqual(['1 écoles', 'CM1 BAMBA Bakary']);

  // the own next phones, whatever is on them, and one without classes
  await join(await withClass('Awa Koffi'), standIn);
  await join(standIn, await withClass('Salif Traoré'));
  const [entry] = (await bakary.app.service(classHub).classes()).entries;
  await archiveClass(bakary.app.api, { schoolId: entry!.schoolId, classId: entry!.record.classroom_id });
  expect(await join(bakary, standIn)).toMatchObject({ deviceCount: 5 });
});
