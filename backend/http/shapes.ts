import * as v from 'valibot';

export const text = v.string();
export const integer = v.pipe(v.number(), v.integer());
export const deviceId = v.pipe(
  v.string(),
  v.regex(/^ANDROID-(?!inconnu$)\S/i, 'an identity "ANDROID-…" expected'),
  v.maxLength(128),
);
export const level = v.picklist(['PS', 'MS', 'GS', 'CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2']);
export const moment = v.pipe(v.string(), v.regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?Z$/, 'a UTC time expected'));
