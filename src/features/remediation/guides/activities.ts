import type { Activity, GuideCorrection, PnapasGuide } from './guide';

/** An activity of any of the guides. */
export const findGuideActivity = (
  { lecture, mathematiques, soutien }: PnapasGuide,
  id: string | undefined,
): Activity | undefined =>
  [lecture, mathematiques, soutien].flatMap(({ activites }) => activites ?? []).find((activity) => activity.id === id);

export const findReadingVersion = ({ lecture }: PnapasGuide, id: string | undefined) =>
  lecture.versions.find((version) => version.id === id);
/** A text that a session of reading is about. */
export const findReadingSupport = ({ lecture }: PnapasGuide, id: string | null | undefined) =>
  lecture.supports.find((support) => support.id === id);

export interface CorrectedText {
  readonly text: string;
  /** What was mended, to be told beside the text. */
  readonly applied: readonly GuideCorrection[];
}

/** Mends what is known to be wrong in a text of the guide; each correction once, where it finds its place. */
export function applyDocumentaryCorrections(
  { corrections }: Pick<PnapasGuide, 'corrections'>,
  resourceId: string,
  field: string,
  text: string,
): CorrectedText {
  const applied: GuideCorrection[] = [];
  let corrected = text;
  for (const correction of corrections) {
    const { ressource_id, champ, texte_source, texte_corrige } = correction;
    if (ressource_id !== resourceId || champ !== field || !corrected.includes(texte_source)) continue;
    corrected = corrected.replace(texte_source, () => texte_corrige);
    applied.push(correction);
  }
  return { text: corrected, applied };
}
