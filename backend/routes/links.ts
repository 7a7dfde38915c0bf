import * as v from 'valibot';
import { plainWords, sharesName } from '../../src/core/labels';
import type { Data } from '../data/data';
import { joinAccounts } from '../data/joinAccounts';
import type { School } from '../data/model';
import { own } from '../data/owners';
import { digest } from '../http/identify';
import { Refusal } from '../http/refusal';
import { account, device, type Work } from '../http/route';
import { text } from '../http/shapes';
import { readableCode } from '../readableCode';
import { changeSchool } from './schools';
import { accountState, changeAccount, openOn, ownAccount, teachersOf } from './session';

const minutes = 10;
const ofTeacher = { enseignant: v.optional(text) };

/** A second phone joins the account with a short code. */
export const linkRoutes = [
  account('POST /compte/liaison/creer', { body: ofTeacher }, (call) => createLink(call, call.body.enseignant)),
  account('POST /compte/liaison/annuler', {}, (call) => {
    changeAccount(call, { link: null });
    return accountState(call);
  }),
  device('POST /compte/liaison/utiliser', { body: { code: text, ...ofTeacher } }, (call) => {
    const joined = { ...call, account: accountOfCode(call, call.body.code) };
    call.data.transaction(() => join(call, joined, call.body.enseignant), [call.account, joined.account]);
    return accountState(joined);
  }),
];

/** A code by which another phone joins the account; the one before ends. */
export function createLink(work: Pick<Work, 'data' | 'random' | 'now' | 'account'>, teacher?: string) {
  const code = readableCode(work.random, 8).replace(/^.{4}/, '$&-');
  const expires = new Date(work.now().getTime() + minutes * 60_000).toISOString();
  changeAccount(work, { link: { code: digest(plain(code)), expires, teacher } });
  return { code, duree_minutes: minutes, expire_le: expires };
}

const plain = (code: string) => code.toUpperCase().replace(/[^A-Z0-9]/g, '');

function accountOfCode({ data, now, account: own }: Work, typed: string): string {
  const code = digest(plain(typed));
  const found = [...data.accounts.entries()].find(
    ([, { link }]) => link?.code === code && Date.parse(link.expires) > now().getTime(),
  );
  if (!found)
    throw new Refusal(
      "Ce code n'est pas valable ou a expiré. Créez-en un nouveau sur votre autre appareil.",
      'CODE_INVALIDE',
    );
  if (found[0] === own)
    throw new Refusal('Ce code est celui de ce compte : tapez-le sur votre autre appareil.', 'CODE_INVALIDE');
  return found[0];
}

/** The two accounts become one, that of the code: nothing that one of them could open is left behind. */
function join(before: Work, joined: Work, teacher: string | undefined): void {
  const { data } = before;
  const teachers = joinTeachers(sideOf(before, teacher), sideOf(joined, ownAccount(joined).link?.teacher));
  refuseTwoDirections(data, before.account, joined.account);
  const brought = data.schools.where(({ account: of }) => of === before.account);
  joinAccounts(data, before.account, joined.account);
  changeAccount(joined, { teachers });
  putEmptyTwinsAway(joined, new Set(brought.map(({ record }) => record.school_id)));
  if (ownAccount(joined).openOn === null) openOn(joined, before.device);
}

/** One of the two phones: whose it is, who has its account, and whether that has classes; those in the trash don't count. */
const sideOf = (of: Work, teacher = '') => ({
  teacher,
  teachers: teachersOf(of, teacher),
  hasClasses: of.data.classes
    .all()
    .some(({ record }) => record.active && own(of, of.data.schools, record.school_id)?.record.active),
});
type Side = ReturnType<typeof sideOf>;

/**
 * Whoever stands in for a teacher can't join her account with that of a third one, whichever phone gives the code: the two
 * don't know each other, each would have the other's classes, and nobody could part them again. Nor can an account that two
 * teachers share be joined with that of a third one who has classes.
 */
function joinTeachers(typing: Side, giving: Side): readonly string[] {
  const unknownTo = ({ teachers }: Side, other: Side) =>
    other.teachers.filter((name) => !teachers.some((known) => sharesName(known, name)));
  const standsIn = ({ teacher, teachers: [own = teacher] }: Side) => teacher !== '' && !sharesName(own, teacher);
  const wouldJoinStrangers = (side: Side, other: Side) => standsIn(side) && unknownTo(side, other).length > 0;
  if (wouldJoinStrangers(typing, giving))
    throw new Refusal(
      `Ce téléphone partage les classes de ${typing.teachers[0]}. Pour rejoindre le compte d'un autre enseignant, réinitialisez-le d'abord : les vôtres aussi ne seront alors plus que chez ${typing.teachers[0]}.`,
      'CLASSES_PARTAGEES',
    );
  if (wouldJoinStrangers(giving, typing))
    throw new Refusal(
      "L'autre téléphone partage les classes d'un autre enseignant, que vous auriez aussi. Réinitialisez-le d'abord : toutes ses classes ne seront alors plus que chez cet enseignant.",
      'CLASSES_PARTAGEES',
    );
  // whoever made the first code of a shared account stands in for nobody there
  const isShared = ({ teachers }: Side) => teachers.some((name) => !sharesName(teachers[0]!, name));
  const wouldBeThree = (side: Side, other: Side) =>
    isShared(side) && other.hasClasses && unknownTo(side, other).length > 0;
  if (wouldBeThree(typing, giving) || wouldBeThree(giving, typing))
    throw new Refusal(
      "Deux enseignants partagent déjà les classes de l'un de ces téléphones : un troisième, qui a les siennes, ne peut pas s'y ajouter. Rien n'a changé, chaque téléphone garde ses classes.",
      'CLASSES_PARTAGEES',
    );
  return [...giving.teachers, ...unknownTo(giving, typing)];
}

/** An account directs one school: of two, one could no longer be opened. */
function refuseTwoDirections(data: Data, ...accounts: readonly string[]): void {
  const directed = data.establishments.where(({ account: of }) => accounts.includes(of));
  if (new Set(directed.map(({ account: of }) => of)).size < 2) return;
  const names = directed.map(({ nom }) => `« ${nom} »`).join(' et ');
  throw new Refusal(
    `Chacun des deux téléphones dirige un établissement (${names}), et un compte n'en dirige qu'un. Rien n'a changé. Pour garder un seul des deux, écrivez au service client (« Réglages », « Nous contacter »).`,
    'DEUX_DIRECTIONS',
  );
}

/**
 * A new phone has made a school of the name in its profile, which the other one has already, often since an earlier school
 * year: the empty one of the two is put away, whichever phone typed the code.
 */
function putEmptyTwinsAway(work: Work, brought: ReadonlySet<string>): void {
  const { data } = work;
  const used = new Set(data.classes.all().map(({ record }) => record.school_id));
  const [ofOne, ofOther] = [true, false].map((isBrought) =>
    data.schools.where(
      ({ account: of, record }) => of === work.account && record.active && brought.has(record.school_id) === isBrought,
    ),
  ) as [School[], School[]];
  // of several with one name, the first
  const named = new Map(ofOther.toReversed().map(({ record }) => [plainWords(record.nom), record]));
  for (const { record: one } of ofOne) {
    const twin = named.get(plainWords(one.nom));
    if (!twin) continue;
    const [away, stays] = used.has(one.school_id) ? [twin, one] : [one, twin];
    if (used.has(away.school_id) || !data.schools.get(away.school_id)!.record.active) continue;
    changeSchool(work, away.school_id, { active: false });
    if (ownAccount(work).activeSchool === away.school_id) changeAccount(work, { activeSchool: stays.school_id });
  }
}
