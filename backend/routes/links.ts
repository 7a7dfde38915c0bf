import { digest } from '../http/identify';
import type { Data } from '../data/data';
import type { RoleRequest } from '../data/direction';
import type { Sponsor } from '../data/model';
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

/** What was written on the device before comes along, unless others still use its former account. */
function join(before: Work, joined: Work): void {
  const { data, device: id } = before;
  const alone = data.devices.where(({ account: of }) => of === before.account).length === 1;
  const { activeSchool } = ownAccount(before);
  if (alone) {
    bringAll(data, before.account, joined.account);
    data.accounts.delete(before.account);
  } else if (ownAccount(before).openOn === id) changeAccount(before, { openOn: null });
  data.devices.set(id, { ...data.devices.get(id)!, account: joined.account });
  const { openOn: holder, activeSchool: kept } = ownAccount(joined);
  changeAccount(joined, { link: null, activeSchool: kept ?? (alone ? activeSchool : null) });
  if (holder === null) openOn(joined, id);
}

/** Some rows are named after their account: what the other one already has under such a name stays, and is added to. */
function bringAll(data: Data, from: string, to: string): void {
  for (const [table, key, row] of data.ownedBy(from)) {
    const name = key.startsWith(from) ? to + key.slice(from.length) : key;
    table.delete(key);
    if (!table.has(name)) table.set(name, 'account' in row ? { ...row, account: to } : row);
    else if (table === data.sponsors) data.sponsors.set(to, bothEarnings(data.sponsors.get(to)!, row as Sponsor));
    else if (table === data.roleRequests)
      data.roleRequests.set(to, later(data.roleRequests.get(to)!, row as RoleRequest));
  }
}

const bothEarnings = (kept: Sponsor, brought: Sponsor): Sponsor => ({
  code: kept.code,
  commissions: [...kept.commissions, ...brought.commissions],
  retraits: [...kept.retraits, ...brought.retraits],
  filleuls: [...kept.filleuls, ...brought.filleuls],
});
const later = (kept: RoleRequest, brought: RoleRequest): RoleRequest =>
  brought.cree_le > kept.cree_le ? brought : kept;
