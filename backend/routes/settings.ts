/*
 * Reads and sets the school that is active for an account, kept on the account itself and so
 * shared by its devices.
 */
import { account } from '../http/route';
import { deviceId, text } from '../http/shapes';
import { ownSchool } from './schools';
import { changeAccount, ownAccount } from './session';

export const settingsRoutes = [
  account('GET /settings', { query: { device_id: deviceId } }, (call) => ({
    reglages: { ecole_active_id: ownAccount(call).activeSchool },
  })),
  account('POST /settings/ecole-active', { body: { device_id: deviceId, school_id: text } }, (call) => {
    // Called for its refusal alone.
    ownSchool(call, call.body.school_id);
    changeAccount(call, { activeSchool: call.body.school_id });
  }),
];
