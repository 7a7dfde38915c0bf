/*
 * Asks the backend for a class's document on kits or manuals and hands it to
 * `makeOfferedDocument`, which runs `make` and is given the texts for failure, sharing and the
 * direction. The ticked `entries` feed both the rows to export and, for kits, the update of the
 * pupils' records. The two steps fail differently: a refused update is logged and the export goes
 * on, while a failed export ends in a message for the teacher.
 */
import { DirectorApi } from '../../api/directorApi';
import type { App } from '../../app';
import { NoConnectionError } from '../../core/errors';
import { updatePupil } from '../../data/client/pupilEdits';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { makeOfferedDocument } from '../documents';
import { teacherProfile } from '../profile';
import { fieldText } from '../pupils';
import { classDisplayName, classHub, type ClassEntry } from '../schools';
import { distributionFileName, entryOf, exportedPupil, type DistributionEntries } from './classDistribution';
import type { DistributionMode } from './distributionEntry';

export type DistributionFormat = 'PDF' | 'DOCX' | 'XLSX';

export const distributionTitles: Readonly<Record<DistributionMode, string>> = {
  kits: 'Distribution des kits',
  manuels: 'Gestion des manuels PNAPAS',
};
/**
 * Used twice, to begin the file name and as the `categorie` for the direction: a change here
 * reaches both.
 */
const kinds: Readonly<Record<DistributionMode, string>> = { kits: 'distribution_kits', manuels: 'manuels_pnapas' };

interface Distribution {
  readonly mode: DistributionMode;
  readonly entry: ClassEntry;
  readonly entries: DistributionEntries;
  readonly format: DistributionFormat;
  readonly onBusy: (busy: boolean) => void;
}

/** The backend makes the class's document from what was ticked; the parents' names go into the pupils' records first. */
export async function produceDistributionDocument(app: App, route: RouteInside, given: Distribution): Promise<void> {
  const { mode, entry, entries, format, onBusy } = given;
  const className = classDisplayName(entry);
  const { drena, iepp } = app.service(teacherProfile).current.value;
  await makeOfferedDocument(app, route, {
    name: distributionFileName(kinds[mode], className, format.toLowerCase()),
    onBusy,
    async make() {
      // Awaited, so the export is asked for only once the updates are over. The rows still come
      // from the `entry` given at the start, with the parent's name taken from `entries`, so they
      // do not depend on what is read again.
      if (mode === 'kits') await writeBackParentNames(app, entry, entries);
      return new DirectorApi(app.requests).exportClassDocument(mode, format, {
        ...{ ecole: entry.schoolName, classe: className, annee_scolaire: entry.schoolYear, drena, iepp },
        eleves: entry.record.eleves.map((pupil) => exportedPupil(mode, pupil, entryOf(entries, pupil))),
      });
    },
    failureText: (failure) =>
      failure instanceof NoConnectionError
        ? 'Connexion nécessaire pour produire ce document. Votre saisie est gardée sur le téléphone.'
        : "Le document n'a pas pu être produit.",
    shareText: `${distributionTitles[mode]} · ${className}`,
    direction: {
      categorie: kinds[mode],
      titre: `${distributionTitles[mode]} — ${className}`,
      reference: className,
      annee_scolaire: entry.schoolYear,
    },
  });
}

/** One that is refused is tried again with the next document. */
async function writeBackParentNames(
  app: App,
  { schoolId, record }: ClassEntry,
  entries: DistributionEntries,
): Promise<void> {
  const place = { schoolId, classId: record.classroom_id };
  // Left out are pupils without an id, which the update needs, those whose entry has no name, so
  // that a blank never erases a known one, and those whose record already says the same. A refused
  // name still differs from the record, which is how the next document finds it again.
  const changed = record.eleves.filter((pupil) => {
    const name = entryOf(entries, pupil).nom_parent.trim();
    return pupil.student_id && name && name !== fieldText(pupil.nom_parent);
  });
  // One request at a time, each with its own `catch`: a refusal does not stop the pupils that
  // follow.
  for (const pupil of changed) {
    const nom_parent = entryOf(entries, pupil).nom_parent.trim();
    await updatePupil(app.api, place, pupil.student_id, { nom_parent }).catch((failure: unknown) =>
      console.warn(failure),
    );
  }
  // `changed` counts what was attempted, not what succeeded, so the classes are read again even if
  // some updates were refused. With nothing to update, no reading is needed.
  if (changed.length > 0) await app.service(classHub).reread();
}
