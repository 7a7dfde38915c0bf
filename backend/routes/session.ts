import type { Account } from '../data/model';
import { device, type Work } from '../http/route';

/** An account is open on one of its devices at a time; the others keep what is typed there until they take it. */
export const sessionRoutes = [
  device('GET /compte/appareils', {}, (call) => accountState(call)),
  device('POST /compte/session/prendre', {}, (call) => {
    openOn(call, call.device);
    return accountState(call);
  }),
  device('POST /compte/session/liberer', {}, (call) => {
    const { data, device: id } = call;
    data.devices.set(id, { ...data.devices.get(id)!, signedOut: true });
    if (ownAccount(call).openOn === id) changeAccount(call, { openOn: null });
    return accountState(call);
  }),
];

type OfAccount = Pick<Work, 'data' | 'account'>;

export const ownAccount = ({ data, account: id }: OfAccount): Account => data.accounts.get(id)!;

export const changeAccount = (work: OfAccount, changes: Partial<Account>): Account =>
  work.data.accounts.set(work.account, { ...ownAccount(work), ...changes });

export function openOn(work: Work, id: string): void {
  work.data.devices.set(id, { ...work.data.devices.get(id)!, signedOut: false });
  changeAccount(work, { openOn: id });
}

/** Whose phones have the account, its own teacher first. Those that were joined without telling have her profile alone. */
export function teachersOf(of: OfAccount, own = ''): readonly string[] {
  const { teachers, profile } = ownAccount(of);
  const names = [...(devicesOf(of).length > 1 ? [profile['nom_prenoms'] ?? ''] : []), own];
  return teachers ?? names.filter(Boolean);
}

const devicesOf = ({ data, account: id }: OfAccount): readonly string[] =>
  [...data.devices.entries()].flatMap(([device, { account: of }]) => (of === id ? device : []));

/** What the account's screens are told, whichever device asks. */
export function accountState(work: Work) {
  const { openOn: holder, link } = ownAccount(work);
  const waiting = link && Date.parse(link.expires) > work.now().getTime();
  return {
    identite: work.account,
    actif: holder === work.device,
    appareils: devicesOf(work).map((id) => ({ device_id: id, ici: id === work.device, ouvert: id === holder })),
    enseignants: teachersOf(work),
    session: {
      ici: holder === work.device,
      ailleurs: holder !== null && holder !== work.device,
      deconnecte_ici: work.data.devices.get(work.device)!.signedOut,
    },
    peut_lier: holder === work.device,
    liaison_en_cours: Boolean(waiting),
    expire_le: waiting ? link.expires : null,
  };
}
