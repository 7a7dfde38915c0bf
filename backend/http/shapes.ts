import * as v from 'valibot';
import { kindergartenLevels, primaryLevels } from '../../src/core/levels';

export const text = v.string();
export const integer = v.pipe(v.number(), v.integer());
export const deviceId = v.pipe(
  v.string(),
  v.regex(/^ANDROID-(?!inconnu$)\S/i, 'an identity "ANDROID-…" expected'),
  v.maxLength(128),
);
export const level = v.picklist([...kindergartenLevels, ...primaryLevels]);
export const moment = v.pipe(v.string(), v.regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?Z$/, 'a UTC time expected'));
