import * as v from 'valibot';
import { dayOf, type Day } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import type { SentCells, SubmittedJournal, WeeklyRegister } from '../../../core/directorAnswers';
import { safeParse } from '../../../core/safeParse';
import { mapIn, numberIn } from '../../../data/json';
import type { ReceivedWeek } from '../draft';
import { journalWeekToJson, type JournalWeekDocument } from '../journalWeek';

const text = v.fallback(v.optional(v.string(), ''), '');
const cellTexts = v.pipe(v.nullish(v.union([v.string(), v.number()]), ''), v.transform(String));
const line = v.pipe(
  v.array(cellTexts),
  v.transform(([label = '', content = '']) => [label, content] as const),
);
const hasCalledDays = (read: unknown) => numberIn(mapIn(read)['jours_renseignes']) !== undefined;
const content = v.object({
  jours: v.array(v.object({ cases: v.record(v.string(), v.fallback(v.array(line), [])) })),
});
const submission = v.object({
  id: text,
  /** `SOUMIS`, `VISE` or `A_REVOIR`; empty where nothing was sent. */
  statut: text,
  soumis_le: text,
  commentaire: text,
  visa_nom: text,
  visa_titre: text,
  decide_le: text,
  lundi: text,
  /** Nothing where it can't be read: then no part of the week is taken from it. */
  contenu: v.fallback(v.optional(content), undefined),
  /** The attendance that went with it, as it stands: it may go with the next sending too. */
  registre: v.fallback(v.nullish(v.custom<WeeklyRegister>(hasCalledDays)), undefined),
} satisfies { [Name in keyof SubmittedJournal]?: v.GenericSchema });
/** What the direction has of one week, and what it said of it. */
export type JournalSubmission = v.InferOutput<typeof submission>;

export function readSubmission(answer: unknown): JournalSubmission | undefined {
  const read = v.safeParse(submission, answer);
  return read.success ? read.output : undefined;
}

export function receivedWeek({ contenu, lundi }: JournalSubmission): ReceivedWeek | undefined {
  return (
    contenu && {
      days: contenu.jours.map(({ cases }) =>
        Object.fromEntries(
          Object.entries(cases).map(([key, lines]) => [key, lines.map(([label, own]) => ({ label, text: own }))]),
        ),
      ),
      monday: dayIn(lundi),
    }
  );
}

const dayIn = (moment: string): Day | undefined => {
  const found = safeParse(moment);
  return found && dayOf(found);
};

/** `Visé par KOUASSI Aya, Directrice, le 09/10/26`; nothing without a visa. */
function journalVisaText({ statut, visa_nom, visa_titre, decide_le }: JournalSubmission): string | undefined {
  const day = dayIn(decide_le);
  if (statut !== 'VISE' || !visa_nom || !day) return undefined;
  const title = visa_titre.split(' ').at(-1);
  return `Visé par ${visa_nom}${title && `, ${title}`}, le ${formatShortDate(day)}`;
}

export const visaTextIfUnchanged = (
  sent: JournalSubmission | undefined,
  week: JournalWeekDocument,
): string | undefined => (sent && isAsSent(sent, week) ? journalVisaText(sent) : undefined);

/** The direction has the week as it stands. */
export const isAsSent = (sent: JournalSubmission, week: JournalWeekDocument): boolean =>
  isSameWeek(sent, { lundi: week.monday, contenu: journalWeekToJson(week) });

interface ReadWeek {
  readonly lundi: Day | undefined;
  readonly contenu?: { readonly jours?: readonly { readonly cases: SentCells }[] } | undefined;
}
/** A visa holds for the text and the date that the director has read. */
export function isSameWeek(one: ReadWeek, other: ReadWeek): boolean {
  const cells = ({ contenu }: ReadWeek) => JSON.stringify(contenu?.jours?.map(({ cases }) => sorted(cases)));
  return !!one.lundi && one.lundi === other.lundi && cells(one) === cells(other);
}
const sorted = (cases: SentCells) =>
  Object.entries(cases)
    .filter(([, lines]) => lines.length > 0)
    .toSorted(([one], [other]) => (one < other ? -1 : 1));

/** Where the week stands with the direction. */
export function submissionStatus(sent: JournalSubmission | undefined, establishment: string): string {
  if (sent?.statut === 'VISE') return journalVisaText(sent) ?? 'Visé par la direction.';
  if (sent?.statut === 'A_REVOIR') return `À revoir : ${sent.commentaire}`;
  if (sent?.statut === 'SOUMIS') {
    const day = dayIn(sent.soumis_le);
    return `Envoyé ${day ? `le ${formatShortDate(day)}` : 'à la direction'} : en attente de visa.`;
  }
  return `Cette semaine n'a pas encore été envoyée à ${establishment}.`;
}
