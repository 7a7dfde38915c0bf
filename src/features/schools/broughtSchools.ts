import type { App } from '../../app';
import { knownSchools, loadSchools } from '../../data/client/schoolData';
import { archiveSchool } from '../../data/client/schoolEdits';
import type { SchoolRecord } from '../../data/records';
import { plainWords } from '../../core/labels';

const storedKey = 'ecoles_apportees';

/** Before this phone joins another account: its schools come along. */
export async function noteBroughtSchools({ api, platform }: App): Promise<void> {
  const schools = await knownSchools(api);
  await platform.preferences.setList(
    storedKey,
    schools.map(({ school_id }) => school_id),
  );
}

/**
 * A new phone has made a school of the name in its profile, which the account that it joined has already, often since an
 * earlier school year: the empty one of the two is put away. Where the backend can't be asked, it is done at the next occasion.
 */
export async function putTwinsAway({ api, platform: { preferences } }: App): Promise<void> {
  const brought = preferences.getList(storedKey);
  if (!brought) return;
  const { value, fromLocalCopy } = await loadSchools(api);
  if (fromLocalCopy) return;
  const known = new Set(
    value.filter(([{ school_id }]) => !brought.includes(school_id)).map(([school]) => nameOf(school)),
  );
  for (const [school, { classes }] of value)
    if (brought.includes(school.school_id) && classes.length === 0 && known.has(nameOf(school)))
      await archiveSchool(api, school.school_id);
  await preferences.remove(storedKey);
}

const nameOf = ({ nom }: SchoolRecord): string => plainWords(nom ?? '');
