/*
 * Turns codes, page references, materials and days into the French wording of a sheet, and holds
 * the steps that sheets share. These are plain functions without state: a builder calls them while
 * it assembles its header, its steps and its origin. Missing input gives an empty text or a stated
 * default, so a sheet can be built from incomplete records.
 */
import { formatShortDate } from '../../../core/days';
import { valueAt } from '../../../core/valueAt';
import type { GuideCorrection } from '../guides/guide';
import type { SheetHeader, SheetHeaderInfo, SheetStep } from './sheetContent';

const provenanceLabels = {
  document_fourni: 'Document fourni',
  transcription_non_authentifiee: "Transcription d'un document non authentifié",
  adaptation_application: "Adaptation de l'application",
  proposition_marelune: 'Proposition du Marelune, à relire',
} satisfies Readonly<Record<string, string>>;
export const provenanceLabel = (provenance: string | undefined): string =>
  valueAt(provenanceLabels, provenance ?? '') ?? 'Provenance inconnue';

/**
 * Two of the labelled provenances need this further warning; the others are printed with their
 * label alone.
 */
const provenanceNotices = {
  transcription_non_authentifiee: "Plan transcrit d'un document dont la validation institutionnelle n'est pas établie.",
  proposition_marelune:
    "Plan de session proposé par le Marelune à partir des activités du guide : ce n'est pas un plan officiel DPFC.",
} satisfies Readonly<Record<string, string>>;

/** What a teacher must know of where a sheet comes from. */
export function provenanceMentions(
  provenance: string | undefined,
  corrections: readonly GuideCorrection[] = [],
): readonly string[] {
  // No notice for this provenance means no line at all, rather than an empty one among the
  // mentions.
  const notice = valueAt(provenanceNotices, provenance ?? '');
  return [
    `Provenance : ${provenanceLabel(provenance)}.`,
    ...(notice ? [notice] : []),
    ...corrections.map(
      ({ constat_id, texte_source, texte_corrige }) =>
        `Correction documentaire appliquée (${constat_id}) : « ${texte_source} » → « ${texte_corrige} ».`,
    ),
    'Fiche modifiable : à adapter aux élèves de la classe.',
  ];
}

/** `GL p. 4, 12 ; FC p. 3` */
export function documentReferencesText(
  references: readonly { readonly document_id: string; readonly page_pdf: number }[] = [],
): string {
  // The map keeps documents in the order in which they are first cited, and the set drops a page
  // cited twice. A 12, B 3, A 4, A 12 becomes A with 12 and 4, then B with 3.
  const pages = new Map<string, Set<number>>();
  for (const { document_id, page_pdf } of references)
    pages.set(document_id, (pages.get(document_id) ?? new Set()).add(page_pdf));
  // Pages need the numeric comparison: the default sort compares them as text and would put 12
  // before 4.
  return [...pages]
    .map(([document, own]) => `${document} p. ${[...own].toSorted((one, other) => one - other).join(', ')}`)
    .join(' ; ');
}

/** One text, or several in one. */
export const materialText = (material: string | readonly string[] | undefined): string =>
  typeof material === 'string' ? material : (material ?? []).filter((text) => text.trim()).join(' ; ');

/** Each once, whatever its capitals, without those that say that there is none. */
export function joinMaterials(texts: readonly (string | undefined)[], none: readonly string[] = ['Aucun']): string {
  // The key is the name in small letters, the value the name as first written. `Ardoises` followed
  // by `Craies ; ardoises` therefore gives `Ardoises ; Craies`.
  const named = new Map<string, string>();
  for (const text of texts)
    for (const piece of (text ?? '').split(';')) {
      // One text may hold several materials, so each is trimmed and judged by itself; blanks left
      // by a trailing semicolon fall out here.
      const name = piece.trim();
      if (name && !none.includes(name) && !named.has(name.toLowerCase())) named.set(name.toLowerCase(), name);
    }
  return [...named.values()].join(' ; ');
}

/** `03/11/25`; nothing for a text that is no day. */
export const formatIsoDateShort = (day: string | undefined): string =>
  day && day.length >= 10 ? formatShortDate(day) : '';

/** What the header says of the day, the same for all sheets. */
export const dayOfHeader = ({
  date,
  schoolWeek,
}: SheetHeaderInfo): Pick<SheetHeader, 'Semaine' | 'Date' | 'NumeroFiche'> => ({
  Semaine: schoolWeek === undefined ? '' : String(schoolWeek),
  Date: formatIsoDateShort(date),
  NumeroFiche: '',
});

/** Above what each group of the class does. */
export const differentiatedHeading: SheetStep = {
  phase: 'II - Développement : Étape 2 : Activités différenciées (30 min)',
};
export const closingStep = (consigne: string): SheetStep => ({
  phase: 'III - Évaluation : Bilan de la séance - Tu fais',
  ...{ consigne, modalite: 'Individuel', production: '' },
});
