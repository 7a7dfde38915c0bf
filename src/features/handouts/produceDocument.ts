import { DirectorApi } from '../../api/directorApi';
import type { App } from '../../app';
import { NoConnectionError } from '../../core/errors';
import type { SentCategory } from '../../core/sentCategories';
import { updatePupil } from '../../data/client/pupilEdits';
import type { OpenedForm } from '../../data/openedForm';
import type { PupilRecord } from '../../data/records';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { makeOfferedDocument } from '../documents';
import { teacherProfile } from '../../data/teacherProfile';
import { fieldText } from '../pupils';
import { activeClassOf, classDisplayName, classHub, placeOfClass, type ClassEntry } from '../schools';
import { distributionFileName, entryOf, exportedPupil, pupilKey, type DistributionEntries } from './classDistribution';
import type { DistributionMode } from './distributionEntry';

export type DistributionFormat = 'PDF' | 'DOCX' | 'XLSX';

export const distributionTitles: Readonly<Record<DistributionMode, string>> = {
  kits: 'Distribution des kits',
  manuels: 'Gestion des manuels PNAPAS',
};
const kinds: Readonly<Record<DistributionMode, SentCategory>> = {
  kits: 'distribution_kits',
  manuels: 'manuels_pnapas',
};

interface Distribution {
  readonly mode: DistributionMode;
  readonly entry: ClassEntry;
  readonly opened: OpenedForm<DistributionEntries>;
  readonly format: DistributionFormat;
  readonly onBusy: (busy: boolean) => void;
}

/** The backend makes the class's document from what was ticked; the parents' names go into the pupils' records first. */
export async function produceDistributionDocument(app: App, route: RouteInside, given: Distribution): Promise<void> {
  const { mode, entry, opened, format, onBusy } = given;
  const className = classDisplayName(entry);
  const { drena, iepp } = app.service(teacherProfile).currentTeacherProfile.value;
  await makeOfferedDocument(app, route, {
    name: distributionFileName(kinds[mode], className, format.toLowerCase()),
    onBusy,
    async make() {
      const entries = opened.current.value;
      const eleves = entry.record.eleves.map((pupil) => exportedPupil(mode, pupil, entryOf(entries, pupil)));
      if (mode === 'kits') await writeBackParentNames(app, entry, opened);
      return new DirectorApi(app.requests).exportClassDocument(mode, format, {
        ...{ ecole: entry.schoolName, classe: className, annee_scolaire: entry.schoolYear, drena, iepp },
        eleves,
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
      schoolClass: activeClassOf(entry),
    },
  });
}

/** One that is refused is tried again with the next document; the others are the records' own from now on. */
async function writeBackParentNames(
  app: App,
  entry: ClassEntry,
  { current, change }: OpenedForm<DistributionEntries>,
): Promise<void> {
  const place = placeOfClass(entry);
  const written: PupilRecord[] = [];
  for (const pupil of entry.record.eleves) {
    const nom_parent = entryOf(current.value, pupil).nom_parent.trim();
    if (!pupil.student_id || !nom_parent) continue;
    try {
      if (nom_parent !== fieldText(pupil.nom_parent))
        await updatePupil(app.api, place, pupil.student_id, { nom_parent });
      written.push(pupil);
    } catch (failure) {
      console.warn(failure);
    }
  }
  if (written.length === 0) return;
  await app.service(classHub).reread();
  const ownName = (all: DistributionEntries) =>
    written.map((pupil) => [pupilKey(pupil), { ...entryOf(all, pupil), nom_parent: '' }] as const);
  // where the phone refuses that, the next document tries again
  await change((all) => ({ ...all, ...Object.fromEntries(ownName(all)) })).catch((failure: unknown) =>
    console.warn(failure),
  );
}
