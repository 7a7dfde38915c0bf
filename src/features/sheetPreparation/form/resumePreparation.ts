/*
 * Replays a kept preparation on the form in the order level, discipline, model, sub-subject,
 * edition, lesson, and awaits each selection before reading what is offered next. An early return
 * leaves the form at the last choice that still held. The head of the sheet is restored at the
 * end, so only once the lesson is selected.
 */
import { normaliseLabelKey } from '../../../core/labels';
import { subjectNamed } from '../../../data/timetableLessons';
import { written, type HeaderFields } from './headerFields';
import type { SavedPreparation } from './savedPreparation';
import { asksModel, type SheetGeneratorForm } from './SheetGeneratorForm';

/** Makes the choices of a preparation again, up to the first one that is no longer offered. */
export async function resumePreparation(form: SheetGeneratorForm, saved: SavedPreparation): Promise<void> {
  const now = () => form.state.value;
  await form.selectLevel(saved.niveau);
  const discipline = same(now().disciplines, saved.discipline);
  if (!discipline || (now().choices.discipline ?? discipline) !== discipline) return;
  await form.selectDiscipline(discipline);
  if (asksModel(now())) {
    if (!saved.modele || !now().models.includes(saved.modele)) return;
    await form.selectModel(saved.modele);
  }
  if (now().subSubjects.length > 0) {
    const wanted = saved.sousMatiereLibelle ?? '';
    // The label is compared first; failing that, `subjectNamed` translates it into a code to look
    // for.
    const part =
      now().subSubjects.find(({ label }) => label === wanted) ??
      now().subSubjects.find(({ code }) => code === subjectNamed(wanted)?.subSubject);
    if (!part) return;
    await form.selectSubSubject(part.code);
  }
  if (now().editions.all.length > 0) {
    if (!saved.edition || !now().editions.all.includes(saved.edition)) return;
    await form.selectEdition(saved.edition);
  }
  const { position, seance } = saved;
  if (!position || !now().lessons.some(({ title }) => title === position)) return;
  await form.selectLesson(position, { session: seance ?? undefined });
  // Read after the lesson is selected, so that `written` keeps the proposals in the header as they
  // are by then.
  const { header } = now();
  // Null or undefined yields false, which spreads to nothing, and the field stays as it is. An
  // empty string passes: the teacher's own blank comes back as hers.
  const kept = (field: keyof HeaderFields, text?: string | null) =>
    text != null && { [field]: written(text, header[field]) };
  form.changeHeader({
    ...header,
    ...kept('minutes', saved.duree),
    ...kept('week', saved.semaine),
    ...kept('date', saved.date),
    ...kept('sheetNumber', saved.numeroFiche),
  });
}

function same(disciplines: readonly string[], wanted: string | null | undefined): string | undefined {
  if (!wanted || disciplines.includes(wanted)) return wanted ?? undefined;
  const alike = disciplines.filter((discipline) => normaliseLabelKey(discipline) === normaliseLabelKey(wanted));
  return alike.length === 1 ? alike[0] : undefined;
}
