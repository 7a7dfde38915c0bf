/*
 * Asks the backend for a class's distribution document and hands the whole job to
 * `makeOfferedDocument`: the file name, the work itself, and the words for a failure and for
 * sharing. The mode picks the title and the category, and the class name is worked out once, so
 * that file name, request and shared text agree. Nothing is sent until `make` is called.
 */
import { DirectorApi } from '../../api/directorApi';
import type { App } from '../../app';
import { NoConnectionError } from '../../core/errors';
import type { SentCategory } from '../../core/sentCategories';
import type { OpenedForm } from '../../data/openedForm';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { makeOfferedDocument } from '../documents';
import { teacherProfile } from '../../data/teacherProfile';
import { activeClassOf, classDisplayName, type ClassEntry } from '../schools';
import { distributionFileName, entryOf, exportedPupil, type DistributionEntries } from './classDistribution';
import type { DistributionMode } from './distributionEntry';
import { writeParentsLeft } from './parents';

export type DistributionFormat = 'PDF' | 'DOCX' | 'XLSX';

export const distributionTitles: Readonly<Record<DistributionMode, string>> = {
  kits: 'Distribution des kits',
  manuels: 'Gestion des manuels PNAPAS',
};
/**
 * Used both for the file name and as the `categorie` of what is sent. Both records are keyed by
 * the whole of `DistributionMode`, so a new mode does not compile until it has an entry in each.
 */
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

/** The backend makes the class's document from what was ticked; parents that the pupils' records lack go there first. */
export async function produceDistributionDocument(app: App, route: RouteInside, given: Distribution): Promise<void> {
  const { mode, entry, opened, format, onBusy } = given;
  const className = classDisplayName(entry);
  const { drena, iepp } = app.service(teacherProfile).currentTeacherProfile.value;
  await makeOfferedDocument(app, route, {
    name: distributionFileName(kinds[mode], className, format.toLowerCase()),
    onBusy,
    async make() {
      // Read when the document is made, not when the function is called, so ticks changed in
      // between still count.
      const entries = opened.current.value;
      const eleves = entry.record.eleves.map((pupil) => exportedPupil(mode, pupil, entryOf(entries, pupil)));
      // Awaited before the export is asked for: if it throws, no document is requested. The rows
      // above are already built by then, so a tick made during this wait is not in them.
      if (mode === 'kits') await writeParentsLeft(app, entry, opened);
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
