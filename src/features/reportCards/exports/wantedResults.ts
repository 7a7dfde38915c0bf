/*
 * Turns a request for a document of results into the words that go with it: the file's name, the
 * kind of signature it takes and what is offered once the file exists. `WantedResults` is a union
 * told apart by `kind`, and the functions return early for the kinds without an evaluation, so
 * that the code after them may read `wanted.evaluation`. Whether that evaluation is a monthly
 * composition is asked of `monthOfEvaluation` wherever it matters, and is not stored in the
 * request. Nothing is kept between calls.
 */
import { withDe } from '../../../core/frenchWords';
import type { ActiveClass } from '../../../core/activeClass';
import { monthOfEvaluation } from '../../../core/evaluations';
import type { PupilFields } from '../../../data/records';
import { inFileName } from '../../../documents/fileNames';
import type { PickedFile } from '../../../platform/platform';
import type { FileCreatedOptions, SignatureKind } from '../../documents';
import { fullNameOf } from '../pupilIdentity';
import { compositionTitle, type PupilOrder } from '../resultTexts';

/**
 * `fileNameOf` uses the lower-case form of these as the file's extension, so a name added here
 * must also be a good extension.
 */
export type ResultsFormat = 'PDF' | 'DOCX' | 'XLSX';

/** Which document of results is wanted. An evaluation is named as marks name it; a monthly composition is one too. */
export type WantedResults =
  | { readonly kind: 'releve'; readonly pupilId: string }
  | { readonly kind: 'evaluation'; readonly evaluation: string; readonly order?: PupilOrder }
  | { readonly kind: 'resultatEleve'; readonly evaluation: string; readonly pupilId: string }
  /** The averages and ranks of the year. */
  | { readonly kind: 'synthese'; readonly order?: PupilOrder };

export interface ExportedResults {
  readonly file: PickedFile;
  /** For `showFileCreatedSheet(app, file, after)`, or to share the file with `after.shareText`. */
  readonly after: FileCreatedOptions;
}

/**
 * After the three returns only the kind `evaluation` is left, which is what lets the last line
 * read `wanted.evaluation`.
 */
export const signatureKindOf = (wanted: WantedResults): SignatureKind => {
  if (wanted.kind === 'releve') return 'releve';
  if (wanted.kind === 'resultatEleve') return 'resultat_eleve';
  if (wanted.kind === 'synthese') return 'synthese_annuelle';
  return monthOfEvaluation(wanted.evaluation) ? 'composition_mensuelle' : 'resultats';
};

/** What goes to the parents has their visa, whoever else signs. */
export const visaNoteOf = ({ kind }: WantedResults): string | undefined =>
  kind === 'releve' || kind === 'resultatEleve' ? 'Le visa des parents est toujours imprimé.' : undefined;

/** `Compo. 1`, `Ex. blanc 2`, `Mars` */
const shortLabelOf = (evaluation: string) =>
  monthOfEvaluation(evaluation) ?? evaluation.replace('Composition', 'Compo.').replace('Examen blanc', 'Ex. blanc');

/**
 * A missing piece becomes an empty text but keeps its place: `Resultat`, `Mars`, undefined and
 * `Awa` are joined as `Resultat_Mars__Awa` before `inFileName` gets them.
 */
export const fileNameOf = (pieces: readonly (string | null | undefined)[], format: ResultsFormat): string =>
  `${inFileName(pieces.map((piece) => piece ?? '').join('_'))}.${format.toLowerCase()}`;

export function resultsFileName(
  wanted: WantedResults,
  { name, schoolYear }: ActiveClass,
  format: ResultsFormat,
  pupil: PupilFields = {},
): string {
  const { nom, prenoms } = pupil;
  if (wanted.kind === 'releve') return fileNameOf(['Releve', nom, prenoms, schoolYear], format);
  if (wanted.kind === 'synthese') return fileNameOf(['Synthese_annuelle', name], format);
  // For `Composition 1` in a class `CM2` the pieces are `Resultats`, `Compo. 1` and `CM2`. For one
  // pupil the names stand in place of the class.
  const label = shortLabelOf(wanted.evaluation);
  if (wanted.kind === 'resultatEleve') return fileNameOf(['Resultat', label, nom, prenoms], format);
  return fileNameOf([monthOfEvaluation(wanted.evaluation) ? 'Compo_mensuelle' : 'Resultats', label, name], format);
}

/** What is offered once the file is there: where it is kept, what is shared with it, how the direction files it. */
export function afterExport(
  wanted: WantedResults,
  schoolClass: ActiveClass,
  pupil: PupilFields = {},
): FileCreatedOptions {
  const { name, schoolYear } = schoolClass;
  // Only documents about a whole class carry a `direction`; the two kinds about one pupil leave it
  // out.
  if (wanted.kind === 'releve')
    return { subFolder: 'releves', shareText: `Relevé de notes ${withDe(fullNameOf(pupil))}` };
  if (wanted.kind === 'synthese') {
    const titre = `Synthèse de fin d'année — ${name}`;
    return {
      subFolder: 'resultats',
      shareText: `${titre} (${schoolYear})`,
      direction: { categorie: 'synthese_annuelle', titre, schoolClass },
    };
  }
  const month = monthOfEvaluation(wanted.evaluation);
  // Exactly one of the two fields is given: `mois` for a monthly composition, otherwise `libelle`
  // with the evaluation's own name.
  const title = compositionTitle({ ...(month ? { mois: month } : { libelle: wanted.evaluation }) });
  if (wanted.kind === 'resultatEleve') {
    // The French article depends on the first word: `à l'` before `Examen`, `à la` before every
    // other title, which must therefore be feminine, as `Composition` is.
    const inEvaluation = title.startsWith('Examen') ? `à l'${title}` : `à la ${title}`;
    // First names come before the surname in this message, the reverse of `fullNameOf`. A missing
    // one is filtered out, so no stray space is left.
    return {
      subFolder: 'resultats',
      shareText: `Bonjour, voici le résultat ${withDe([pupil.prenoms, pupil.nom].filter(Boolean).join(' '))} ${inEvaluation} (${name}, année scolaire ${schoolYear}). Cordialement.`,
    };
  }
  // `part` tells documents of the same class apart: the month here, the evaluation's name in the
  // other branch. The year is in the shared text but not in `titre`.
  return month
    ? {
        subFolder: 'resultats',
        shareText: `Composition mensuelle ${withDe(month)} — ${name} (${schoolYear})`,
        direction: {
          categorie: 'composition_mensuelle',
          titre: `Composition mensuelle ${withDe(month)} — ${name}`,
          part: month,
          schoolClass,
        },
      }
    : {
        subFolder: 'resultats',
        shareText: `Résultats — ${title} (${name}, année scolaire ${schoolYear}).`,
        direction: {
          categorie: 'resultats_composition',
          titre: `Résultats — ${title} — ${name}`,
          part: wanted.evaluation,
          schoolClass,
        },
      };
}
