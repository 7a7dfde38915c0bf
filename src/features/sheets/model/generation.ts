import type { SheetFormat } from '../../../data/client/sheets';
import { isJsonMap, type JsonMap } from '../../../data/json';
import type { SheetCorrections } from './corrections';
import type { ImageSize, LessonSheet } from './sheet';

/** What a generation, or the opening of a kept sheet, answers: shown whole by the sheet's screen. */
export interface GenerationAnswer {
  /** `SUCCESS`, `WARNING`, `ASK_USER`, `BLOCKED`, `ERROR` or another word of the backend. */
  readonly status: string;
  readonly message?: string | undefined;
  readonly request_id?: string | undefined;
  /** `fiche`, `fiche_id`, `date_generation`; `reglages_images` of a kept sheet; `field` and `options` of a question. */
  readonly data?: JsonMap | undefined;
  readonly warnings?: readonly unknown[] | undefined;
}

export const isAccepted = (answer: GenerationAnswer): boolean =>
  answer.status === 'SUCCESS' || answer.status === 'WARNING';

/** The sheet of an answer, also of a kept sheet's record, which holds it under `contenu`. */
export function sheetOf(answer: Pick<GenerationAnswer, 'data'>): LessonSheet {
  const sheet = answer.data?.['fiche'];
  if (!isJsonMap(sheet)) return {};
  return isJsonMap(sheet['contenu']) ? sheet['contenu'] : sheet;
}

/** What the teacher chose where the generation asked, by the field that it asked for. */
export type GenerationChoices = Readonly<Partial<Record<'sous_matiere' | 'edition' | 'position_id', string>>>;

export interface ImageSettings {
  /** Drawn, or described by a sentence. */
  readonly shown: boolean;
  readonly size: ImageSize;
  /** By the number of an image in the sheet. */
  readonly sizes: Readonly<Record<string, ImageSize>>;
}

/**
 * Where the screen of a sheet gets it from. A sheet that the backend keeps has its `fiche_id` in the answer, one that it
 * has only generated its `request_id`: the screen saves and exports by them. A sheet kept on the phone brings `save` and
 * `makeFile`.
 */
export interface SheetSource {
  /** Called at the opening, and again with what the teacher chose where the generation asked. */
  readonly load: (choices: GenerationChoices) => Promise<GenerationAnswer>;
  /** Of one that the backend keeps. */
  readonly sheetId?: string;
  /** Made now from the choices of a form, to which its screen leads back where that fails. */
  readonly isGenerated?: boolean;
  readonly save?: (corrections: SheetCorrections) => Promise<void>;
  /** Given the sheet with its corrections applied. */
  readonly makeFile?: (format: SheetFormat, sheet: LessonSheet) => Promise<Uint8Array<ArrayBuffer>>;
  /** Told once its PDF was made. */
  readonly onValidated?: () => Promise<void>;
  /** Where the sheet was opened from the programme. */
  readonly returnToProgramme?: () => unknown;
}
