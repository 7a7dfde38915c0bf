import { normaliseSchoolName } from '../../src/features/schools/schoolNames';
import { digest } from '../http/identify';
import type { School } from '../data/model';
import type { Table } from '../data/tables';
import { Refusal } from '../http/refusal';
import { account, device, type Work } from '../http/route';
import { text } from '../http/shapes';
import { readableCode } from '../readableCode';
import { accountState, changeAccount, openOn, ownAccount } from './session';

const minutes = 10;

/** A second phone joins the account with a short code. */
export const linkRoutes = [
  account('POST /compte/liaison/creer', {}, (call) => {
    const code = readableCode(call.random, 8).replace(/^.{4}/, '$&-');
    const expires = new Date(call.now().getTime() + minutes * 60_000).toISOString();
    changeAccount(call, { link: { code: digest(plain(code)), expires } });
    return { code, duree_minutes: minutes, expire_le: expires };
  }),
  account('POST /compte/liaison/annuler', {}, (call) => {
    changeAccount(call, { link: null });
    return accountState(call);
  }),
  device('POST /compte/liaison/utiliser', { body: { code: text } }, (call) => {
    const joined = { ...call, account: accountOfCode(call, call.body.code) };
    join(call, joined);
    return accountState(joined);
  }),
];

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

/**
 * What was written on the device before comes along, unless others still use its former account. A new phone has made a
 * school of the name in its profile. Where it is empty and the account has that school already, it belongs to nobody,
 * until a class that the phone has made in it meanwhile brings it back.
 */
function join(before: Work, joined: Work): void {
  const { data, device: id } = before;
  const alone = data.devices.where(({ account: of }) => of === before.account).length === 1;
  const { activeSchool } = ownAccount(before);
  if (alone) {
    const known = new Set(data.schools.where(({ account: of }) => of === joined.account).map(sameSchool));
    for (const school of data.schools.where(({ account: of }) => of === before.account)) {
      const { school_id } = school.record;
      const isEmpty = data.classes.where(({ record }) => record.school_id === school_id).length === 0;
      if (isEmpty && known.has(sameSchool(school)))
        data.schools.set(school_id, { ...school, account: '', leftOutOf: joined.account });
      else data.schools.set(school_id, { ...school, account: joined.account });
    }
    for (const table of data.ownedByAccounts) bring(table, before.account, joined.account);
    data.accounts.delete(before.account);
  } else if (ownAccount(before).openOn === id) changeAccount(before, { openOn: null });
  data.devices.set(id, { ...data.devices.get(id)!, account: joined.account });
  const { openOn: holder, activeSchool: kept } = ownAccount(joined);
  changeAccount(joined, { link: null, activeSchool: kept ?? (alone ? activeSchool : null) });
  if (holder === null) openOn(joined, id);
}

/** Some rows are named after their account too; what the other account already has under such a name stays. */
function bring(table: Table<{ readonly account: string }>, from: string, to: string): void {
  for (const [key, row] of [...table.entries()]) {
    if (row.account !== from) continue;
    const name = key.startsWith(from) ? to + key.slice(from.length) : key;
    table.delete(key);
    if (!table.has(name)) table.set(name, { ...row, account: to });
  }
}

const sameSchool = ({ record: { nom, annee_scolaire, active } }: School) =>
  `${normaliseSchoolName(nom)}|${annee_scolaire}|${active}`;
