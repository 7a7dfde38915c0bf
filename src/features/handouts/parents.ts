/*
 * Carries the parent typed in a distribution into the pupil's record. The text is first kept in
 * the distribution's form, then sent; once the record has it and the class was reread, the local
 * copy is cleared so that the record alone speaks. What could not be sent stays in the form, where
 * `writeParentsLeft` finds it later.
 */
import type { App } from '../../app';
import { updatePupil } from '../../data/client/pupilEdits';
import type { OpenedForm } from '../../data/openedForm';
import type { PupilFields, PupilRecord } from '../../data/records';
import { fieldText, tellReplacedNumber } from '../pupils';
import { classHub, placeOfClass, type ClassEntry } from '../schools';
import { entryOf, pupilKey, withParent, type DistributionEntries, type Parent } from './classDistribution';

/** What is typed here goes into the pupil's record: « Partager » and all other papers take the parent from there. */
type ParentFields = Pick<PupilFields, 'nom_parent' | 'contacts'>;
type Opened = OpenedForm<DistributionEntries>;

export async function keepParent(
  app: App,
  entry: ClassEntry,
  opened: Opened,
  pupil: PupilRecord,
  parent: Parent,
): Promise<void> {
  const key = pupilKey(pupil);
  // Saved here before the record is tried, so a refused update does not lose what was typed.
  await opened.change((all) => ({ ...all, [key]: withParent(entryOf(all, pupil), pupil, parent) }));
  await writeParents(app, entry, opened, [[pupil, { nom_parent: parent.nom_parent, contacts: parent.contact }]]);
  tellReplacedNumber(app, placeOfClass(entry), pupil, parent.contact);
}

/**
 * What stands here alone, as where a record has refused it, goes there with the next document. It may be older than what the
 * record says: that stays.
 */
export const writeParentsLeft = (app: App, entry: ClassEntry, opened: Opened): Promise<void> =>
  writeParents(
    app,
    entry,
    opened,
    entry.record.eleves.flatMap((pupil) => {
      const { nom_parent, contact } = entryOf(opened.current.value, pupil);
      const [name, contacts] = [nom_parent.trim(), contact.trim()];
      // With `YAO` typed here, an empty record receives it. A record that already says `YAO`
      // passes too, so that the local copy gets cleared. One that says `KOUASSI` is left alone.
      const isLeft = (typed: string, known?: string | null) => typed !== '' && ['', typed].includes(fieldText(known));
      const fields: ParentFields = {
        ...(isLeft(name, pupil.nom_parent) && { nom_parent: name }),
        ...(isLeft(contacts, pupil.contacts) && { contacts }),
      };
      return Object.keys(fields).length > 0 ? [[pupil, fields]] : [];
    }),
  );

async function writeParents(
  app: App,
  entry: ClassEntry,
  { change }: Opened,
  typed: readonly (readonly [PupilRecord, ParentFields])[],
): Promise<void> {
  const written: (typeof typed)[number][] = [];
  for (const [pupil, fields] of typed) {
    // Without an identifier there is no record to update, so the entry stays here.
    if (!pupil.student_id) continue;
    const names = Object.keys(fields) as (keyof ParentFields)[];
    const changed = names.filter((name) => fields[name] !== fieldText(pupil[name]));
    const changes = Object.fromEntries(changed.map((name) => [name, fields[name]]));
    try {
      if (changed.length > 0) await updatePupil(app.api, placeOfClass(entry), pupil.student_id, changes);
      // Reached without a request when nothing differs. A failure skips it for that pupil alone,
      // and the loop goes on.
      written.push([pupil, fields]);
    } catch (failure) {
      console.warn(failure);
    }
  }
  if (written.length === 0) return;
  // Must come before the clearing: `parentOf` falls back on the record, which would still show the
  // former parent.
  await app.service(classHub).reread();
  const own = (all: DistributionEntries) =>
    written.map(([pupil, { nom_parent, contacts }]) => {
      // Read from `all` at the time of the edit, so ticks made while the requests ran are kept.
      const kept = entryOf(all, pupil);
      // Clears just the fields that were sent; an undefined one still waits here.
      const left = {
        nom_parent: nom_parent === undefined ? kept.nom_parent : '',
        contact: contacts === undefined ? kept.contact : '',
      };
      return [pupilKey(pupil), { ...kept, ...left }] as const;
    });
  // where the phone refuses that, the next document tries again
  await change((all) => ({ ...all, ...Object.fromEntries(own(all)) })).catch((failure: unknown) =>
    console.warn(failure),
  );
}
