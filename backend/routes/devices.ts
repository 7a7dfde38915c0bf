import { dayOf } from '../../src/core/clock';
import { newLocalId } from '../../src/core/random';
import type { Account } from '../data/model';
import { digest } from '../http/identify';
import { Refusal } from '../http/refusal';
import { anyone, device, type Surroundings } from '../http/route';
import { deviceId } from '../http/shapes';
import { evaluateVersion } from '../http/versions';

export const deviceRoutes = [
  anyone('POST /device/register', { body: { device_id: deviceId } }, (call) => register(call, call.body.device_id)),
  anyone('GET /app/version', {}, ({ versions, request, now }) =>
    evaluateVersion(versions, request.headers.get('x-app-version'), dayOf(now())),
  ),
  // This one answers beside `data`, as phones have always read it.
  device('GET /appareil/statut', {}, ({ data, device: id }) =>
    Response.json({ status: 'SUCCESS', admin: data.devices.get(id)?.administrator === true }),
  ),
];

/** As many answers in a row may be lost. */
const mostTokens = 10;

/** A device gets an account of its own; a link code lets it join another. */
function register({ data, random }: Surroundings, id: string) {
  const device = data.devices.get(id);
  if (device?.enrolled) throw new Refusal('Cet appareil est déjà inscrit.', 'APPAREIL_DEJA_INSCRIT', 409);
  const token = newLocalId(random, '', 32);
  const account = device?.account ?? newLocalId(random, 'CPT-');
  if (!device) data.accounts.set(account, newAccount(id));
  const tokens = [...(device?.tokens ?? []).slice(1 - mostTokens), digest(token)];
  data.devices.set(id, { account, tokens, enrolled: false, signedOut: false });
  return { token };
}

const newAccount = (device: string): Account => ({
  openOn: device,
  link: null,
  activeSchool: null,
  profile: {},
  profileVersion: 0,
  consent: null,
});
