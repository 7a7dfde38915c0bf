import type { App } from '../../../app';
import { AppError, RuleError, ServerRefusal } from '../../../core/errors';
import { isConnectionFailure, networkErrorMessage } from '../../../core/failureMessages';
import { inTurn } from '../../../core/inTurn';
import { Notifier } from '../../../core/notifier';
import type { BegunWork } from '../../../data/begunWork';
import { restoreSheet } from '../../../data/client/trash';
import { isJsonMap, mapIn, textOf } from '../../../data/json';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import { myDocuments } from '../../../documents/myDocuments';
import { documentCopySavedMessage, type SaveResult } from '../../../documents/saveMessage';
import type { PickedFile } from '../../../platform/platform';
import { teacherProfile } from '../../../data/teacherProfile';
import { findOfflineCopy, keepAsCopy, sheetCopies } from '../../sheetCopies';
import { applyCorrections } from '../model/applyCorrections';
import type { SheetCorrections } from '../model/corrections';
import { disputedCells, disputedCode, textsByName } from '../model/disputes';
import { SheetDraft } from '../model/draft';
import { cellLabel } from '../model/labels';
import { resumeCorrections, sheetToResume } from '../model/resumeCorrections';
import type { SheetFormat } from '../../../data/client/sheets';
import { sheetOf, type GenerationAnswer, type SheetSource } from '../model/generation';
import { exportGeneratedSheet, exportSheet, saveSheetCorrections } from '../../../data/client/sheets';
import type { DisputedText, TextChoice } from '../../../ui/dialogs/TextChoiceDialog';
import { keptCorrections } from '../requests/keptCorrections';
import { storedSheet } from '../requests/storedSheet';
import { sheetFileName } from './fileName';
import { imageSettings, openedImageChoices, type ImageChoices } from './imageChoices';

/** The PDF of a validated sheet, and what it was made from. */
interface ValidatedPdf {
  readonly file: PickedFile;
  readonly corrections: string;
  readonly images: string;
}

/** An open sheet: its corrections, whether they are saved, and the documents made from it. */
export class SheetWork {
  /** Another one once the teacher went back to the sheet as it was generated. */
  readonly shown: Notifier<SheetDraft>;
  readonly images: Notifier<ImageChoices>;
  /** Nothing while the sheet is not validated. */
  readonly validated = new Notifier<ValidatedPdf | undefined>(undefined);
  readonly busy = new Notifier(false);
  readonly error = new Notifier<string | undefined>(undefined);
  readonly #typed: BegunWork | undefined;
  /** The sheet shows corrections of an earlier opening that ended before they were saved. */
  readonly isResumed: boolean;
  /** Nothing can be saved: the sheet lies in the trash since it was opened. */
  isDeleted = false;
  /** One command at a time: the last saving waits for the validation that runs, whose answer may take long. */
  readonly #inTurn = inTurn();
  /** Corrections are kept, or may be although no answer came. */
  #mayBeCorrected: boolean;
  #written: { readonly version: number; readonly text: string } | undefined;

  constructor(
    private readonly app: App,
    private readonly source: SheetSource,
    readonly answer: GenerationAnswer,
  ) {
    if (this.isSavable && this.#sheetId) this.#typed = keptCorrections(app.platform, this.#sheetId);
    this.#mayBeCorrected = isJsonMap(answer.data?.['origine']);
    const typed: SheetCorrections | undefined = this.#typed?.read();
    this.shown = new Notifier(
      typed?.depuis_origine ? this.#origin() : new SheetDraft(sheetToResume(answer, typed ?? {}), app.platform.random),
    );
    if (typed) {
      // Kept without the texts that they replace, they were made in the sheet as it was generated.
      typed.remplace ??= Object.fromEntries(textsByName(this.#origin().sheet));
      resumeCorrections(this.draft, typed, answer);
    }
    this.isResumed = typed !== undefined && this.hasUnsavedCorrections();
    if (!this.isResumed) this.#typed?.forget(); // they have arrived, though their answer was lost
    const { preferences } = app.platform;
    this.images = new Notifier(openedImageChoices(answer.data?.['reglages_images'], this.draft.model, preferences));
    this.draft.subscribe(this.#follow);
    this.images.subscribe(() => this.#checkValidation());
  }

  get draft(): SheetDraft {
    return this.shown.value;
  }

  readonly #follow = (): void => {
    this.#checkValidation();
    if (this.hasUnsavedCorrections()) this.#typed?.keepSoon(this.#unsaved);
    else this.#typed?.forget();
  };

  /** Of a sheet that the backend keeps. */
  get #sheetId(): string | undefined {
    return textOf(this.answer.data?.['fiche_id']);
  }

  /** Whether corrections can be kept beside the sheet; otherwise they live in its documents alone. */
  get isSavable(): boolean {
    return this.source.save !== undefined || this.#sheetId !== undefined;
  }

  /** Whether the phone keeps what could not be saved, for the next opening of the sheet. */
  keepTyped = async (): Promise<boolean> =>
    !this.hasUnsavedCorrections() || ((await this.#typed?.keep(this.#unsaved())) ?? false);

  /** The teacher leaves without them. */
  forgetTyped = (): void => this.#typed?.forget();

  /** Whether something would be lost by leaving. */
  hasUnsavedCorrections(): boolean {
    const inPdf = this.isSavable ? undefined : this.validated.value?.corrections;
    return this.#unsaved() !== (inPdf ?? '{}');
  }

  chooseImages(change: Partial<ImageChoices>): void {
    this.images.value = { ...this.images.value, ...change };
    const { preferences } = this.app.platform;
    if (change.shown !== undefined) void preferences.setFlag('fiche_afficher_images', change.shown);
    if (change.size) void preferences.setText('fiche_taille_images', change.size);
  }

  /** Whether everything is saved now; a failure is told on the screen. */
  saveCorrectionsIfNeeded = (): Promise<boolean> =>
    this.#work("Échec de l'enregistrement des modifications. ", () => this.#saveCorrections());

  /** Makes the PDF, which validates the sheet until something changes. */
  validate = async (): Promise<boolean> =>
    (await this.saveCorrectionsIfNeeded()) &&
    this.#work('Échec de la génération du PDF. ', async () => {
      const corrections = this.#unsaved();
      const images = this.#imageTexts();
      const { name, bytes } = await this.#makeDocument('PDF').catch(this.#nameCopy);
      const saved = await this.app.service(myDocuments).copyToDownloads(name, bytes, 'fiches');
      this.app.navigator.showTimedMessage(savedMessage(saved.copies));
      this.validated.value = { file: saved, corrections, images };
      await this.source.onValidated?.();
      this.#checkValidation(); // the teacher may have gone on typing
    });

  /** Without network the phone's copy serves, where it has the last corrections. */
  readonly #nameCopy = async (failure: unknown): Promise<never> => {
    const sheet = { fiche_id: this.#sheetId };
    if (!isConnectionFailure(failure) || !(await findOfflineCopy(this.app, sheet, 'PDF', { current: true })))
      throw failure;
    throw new RuleError(`${networkErrorMessage(failure)} En attendant, imprimez la fiche depuis « Mes fiches ».`);
  };

  /** The Word file; nothing where it could not be made. */
  exportSheetAsWord = async (): Promise<PickedFile | undefined> => {
    let file: PickedFile | undefined;
    if (!(await this.saveCorrectionsIfNeeded())) return undefined;
    await this.#work("Échec de l'export Word. ", async () => void (file = await this.#makeDocument('DOCX')));
    return file;
  };

  /** Back to the sheet as it was generated: what is kept of earlier corrections ends with the next saving. */
  restoreOrigin(): void {
    const { draft } = this;
    this.shown.value = this.#origin();
    this.draft.follow(draft);
    this.draft.subscribe(this.#follow);
    this.#written = undefined;
    this.#follow();
  }

  #origin(): SheetDraft {
    const { origine } = this.answer.data ?? {};
    const sheet = isJsonMap(origine) ? origine : sheetOf(this.answer);
    return new SheetDraft(sheet, this.app.platform.random, this.#mayBeCorrected);
  }

  restoreFromTrash = (): Promise<boolean> =>
    this.#work('Échec de la restauration. ', () => restoreSheet(this.app.api, this.#sheetId!));

  /** Tells a failure after its own opening words. */
  #work(failed: string, run: () => Promise<void>): Promise<boolean> {
    return this.#inTurn(async () => {
      this.busy.value = true;
      this.error.value = undefined;
      this.isDeleted = false;
      try {
        await run();
        return true;
      } catch (failure) {
        this.error.value = failed + networkErrorMessage(failure);
        this.isDeleted = failure instanceof ServerRefusal && failure.code === 'FICHE_SUPPRIMEE';
        return false;
      } finally {
        this.busy.value = false;
      }
    });
  }

  async #saveCorrections(): Promise<void> {
    const { draft } = this;
    if (!this.isSavable || !this.hasUnsavedCorrections()) return;
    const news = draft.news();
    draft.markSent(); // they may arrive although their answer does not
    this.#mayBeCorrected = true;
    try {
      await this.#send(news);
    } catch (failure) {
      if (!(failure instanceof AppError && failure.code === disputedCode)) throw failure;
      await this.#settle(news);
      return this.#saveCorrections();
    }
    draft.markKept();
    await this.#saveCorrections(); // the teacher may have gone on typing
  }

  async #send(news: SheetCorrections): Promise<void> {
    if (this.source.save) return this.source.save(news);
    const { requests, identity } = this.app;
    const images = imageSettings(this.images.value, this.draft.model);
    await saveSheetCorrections(requests, await identity.getDeviceId(), this.#sheetId!, { corrections: news, images });
    this.app.service(sheetCopies).outdate(this.#sheetId!);
    void this.#bringToClass().catch(console.warn);
  }

  /** Another phone has written in the same cells since: the teacher chooses. */
  async #settle(news: SheetCorrections): Promise<void> {
    const { draft } = this;
    const source = this.source.save ? this.source : storedSheet(this.app, this.#sheetId!);
    const { data } = await source.load({});
    const sheet = isJsonMap(data?.['origine']) ? data['origine'] : sheetOf({ data });
    const cells = disputedCells(sheet, mapIn(data?.['modifications']), news).flatMap((one) => {
      const key = draft.cellNamed(one.name);
      return key === undefined ? [] : { ...one, key };
    });
    const open = cells.filter(({ key, there }) => draft.isOwn(key) && !draft.hasSent(key, there));
    const placeOf = (row: number) => draft.model.order.indexOf(row);
    const texts = open.map((one) => ({ ...one, label: cellLabel(draft.sheet, one.key, placeOf) }));
    const choices = texts.length > 0 ? await this.chooseTexts(texts) : {};
    if (!choices) throw new RuleError('Un autre téléphone a corrigé la même case : choisissez le texte à garder.');
    for (const { key, there } of cells) draft.settle(key, there, !draft.isOwn(key) || choices[key] === 'there');
  }

  /** Nothing where nobody chooses. */
  chooseTexts = async (texts: readonly DisputedText[]): Promise<Readonly<Record<string, TextChoice>> | undefined> => {
    const { chooseTexts } = await import('../../../ui/dialogs/TextChoiceDialog');
    return chooseTexts(this.app.navigator, texts);
  };

  /** A sheet of the kindergarten is a record of its class too, which is read there without network. */
  async #bringToClass(): Promise<void> {
    const records = this.app.service(kindergartenRecords);
    const record = await (await records.openIfUsed())?.getRecord(this.#sheetId!);
    if (record) await records.synchronise([record]);
  }

  async #makeDocument(format: SheetFormat): Promise<PickedFile> {
    const bytes = await this.#fetchFile(format);
    keepAsCopy(this.app, this.answer.data ?? {}, format, bytes);
    return { name: `${sheetFileName(this.draft.sheet)}.${format.toLowerCase()}`, bytes };
  }

  async #fetchFile(format: SheetFormat): Promise<Uint8Array<ArrayBuffer>> {
    const corrections = this.draft.corrections();
    if (this.source.makeFile) return this.source.makeFile(format, applyCorrections(this.draft.sheet, corrections));
    const { requests, identity } = this.app;
    const images = imageSettings(this.images.value, this.draft.model);
    const teacher = this.app.service(teacherProfile).currentTeacherProfile.value.fullName;
    const order = { format, corrections, images, teacher };
    // What is kept may have been corrected elsewhere since.
    if (this.#sheetId)
      return exportSheet(requests, await identity.getDeviceId(), this.#sheetId, {
        ...order,
        corrections: this.draft.news(),
      });
    return exportGeneratedSheet(requests, this.answer.request_id ?? '', order);
  }

  /** Asked for several times at each keystroke. */
  #unsaved = (): string => {
    const { draft } = this;
    const version = draft.version();
    if (this.#written?.version !== version)
      this.#written = { version, text: JSON.stringify(this.isSavable ? draft.news() : draft.corrections()) };
    return this.#written.text;
  };
  #imageTexts = (): string => JSON.stringify(imageSettings(this.images.value, this.draft.model));

  /** A validation is over for good once something differs from what the PDF shows. */
  #checkValidation(): void {
    const pdf = this.validated.value;
    if (pdf && (pdf.corrections !== this.#unsaved() || pdf.images !== this.#imageTexts()))
      this.validated.value = undefined;
  }
}

function savedMessage(copies: SaveResult): string {
  if (copies.downloadsCopyPath !== undefined) return 'Fiche enregistrée dans Téléchargements/Marelune.';
  if (copies.savedInMyDocuments) return 'Fiche enregistrée dans « Mes documents ».';
  return documentCopySavedMessage(copies);
}
