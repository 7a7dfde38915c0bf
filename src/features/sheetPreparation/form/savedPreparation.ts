/*
 * Keeps a single preparation as JSON in the preferences: all functions here use the same key, so
 * saving replaces the one before. Saving flattens the form's choices and the teacher's own header
 * texts into one record, and loading gives that record back for the form to replay.
 */
import type { Day } from '../../../core/clock';
import { readJsonMap } from '../../../data/json';
import type { Platform } from '../../../platform/platform';
import { ownText } from './headerFields';
import type { SheetFormState } from './SheetGeneratorForm';

const key = 'preparation_en_cours';

/** The preparation that the teacher began last, as it is kept. */
export interface SavedPreparation {
  readonly niveau: string;
  readonly discipline?: string | null;
  readonly modele?: string | null;
  /**
   * The label that belongs to the chosen code when saving; null where no offered sub-subject has
   * that code.
   */
  readonly sousMatiereLibelle?: string | null;
  readonly edition?: string | null;
  /**
   * The title of the lesson, which is compared with the offered titles on resuming.
   */
  readonly position?: string | null;
  readonly seance?: string | null;
  /** What the teacher wrote above the sheet; what was only proposed is proposed again. */
  readonly date?: Day | null;
  /**
   * A proposed 45 left untouched is kept as null; 50 typed over it is kept as `50`.
   */
  readonly duree?: string | null;
  readonly semaine?: string | null;
  readonly numeroFiche?: string | null;
  readonly enregistre_le?: string;
}

export function savePreparation(
  { clock, preferences }: Pick<Platform, 'clock' | 'preferences'>,
  { choices, subSubjects, header }: SheetFormState,
): Promise<boolean> {
  const { level, discipline, model, subSubject, edition, lesson, session } = choices;
  // Without a level nothing is written, and what was kept earlier stays.
  if (!level) return Promise.resolve(false);
  const preparation: SavedPreparation = {
    niveau: level,
    discipline: discipline ?? null,
    modele: model ?? null,
    sousMatiereLibelle: subSubjects.find(({ code }) => code === subSubject)?.label ?? null,
    edition: edition ?? null,
    position: lesson ?? null,
    seance: session ?? null,
    date: ownText(header.date),
    duree: ownText(header.minutes),
    semaine: ownText(header.week),
    numeroFiche: ownText(header.sheetNumber),
    enregistre_le: clock.now().toISOString(),
  };
  return preferences.setText(key, JSON.stringify(preparation));
}

/** What the teacher began and left; nothing where it cannot be read. */
export function loadPreparation({ preferences }: Pick<Platform, 'preferences'>): SavedPreparation | undefined {
  const kept = readJsonMap(preferences.getText(key));
  // The level is required because resuming starts from it; the other fields may be absent, which
  // ends the replay earlier or leaves a proposal in place.
  return typeof kept?.['niveau'] === 'string' ? (kept as unknown as SavedPreparation) : undefined;
}

export const forgetPreparation = ({ preferences }: Pick<Platform, 'preferences'>): Promise<boolean> =>
  preferences.remove(key);
