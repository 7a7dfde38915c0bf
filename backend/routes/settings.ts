import { account } from '../http/route';
import { deviceId, text } from '../http/shapes';
import { ownSchool } from './schools';

export const settingsRoutes = [
  account('GET /settings', { query: { device_id: deviceId } }, ({ data, account: id }) => ({
    reglages: { ecole_active_id: data.accounts.get(id)!.activeSchool },
  })),
  account('POST /settings/ecole-active', { body: { device_id: deviceId, school_id: text } }, (call) => {
    const account = call.data.accounts.get(call.account)!;
    ownSchool(call, call.body.school_id);
    call.data.accounts.set(call.account, { ...account, activeSchool: call.body.school_id });
  }),
];
