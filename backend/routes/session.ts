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

/** Whose phone each of the account is, as far as it tells. */
export const phonesOf = ({ data, account: id }: OfAccount) =>
  [...data.devices.entries()]
    .filter(([, { account: of }]) => of === id)
    .map(([phone, { teacher }]) => ({
      phone,
      teacher: teacher ?? ownAccount({ data, account: id }).profile['nom_prenoms'] ?? '',
    }));

/** What the account's screens are told, whichever device asks. */
export function accountState(work: Work) {
  const { openOn: holder, link } = ownAccount(work);
  const waiting = link && Date.parse(link.expires) > work.now().getTime();
  return {
    identite: work.account,
    actif: holder === work.device,
    appareils: phonesOf(work).map(({ phone, teacher }) => ({
      ...{ device_id: phone, ici: phone === work.device, ouvert: phone === holder },
      enseignant: teacher,
    })),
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
