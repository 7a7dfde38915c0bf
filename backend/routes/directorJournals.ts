import { dequal } from 'dequal/lite';
import * as v from 'valibot';
import type {
  ClassJournal,
  JournalAnswer,
  JournalsAnswer,
  SentJournal,
  SubmissionAnswer,
  WeeklyRegister,
} from '../../src/core/directorAnswers';
import { dayOf, type Day } from '../../src/core/clock';
import { addDays } from '../../src/core/days';
import { isKindergartenLevel } from '../../src/core/levels';
import { newOperationId } from '../../src/core/random';
import { schoolYearOfDay } from '../../src/core/schoolYears';
import { isSameWeek } from '../../src/features/journal/direction/submission';
import type { Data } from '../data/data';
import type { Attachment, Journal } from '../data/direction';
import { compareClasses } from '../direction/attachedClasses';
import { journalHere, journalsOf, nameOfSending, ownJournal } from '../direction/journals';
import { Refusal } from '../http/refusal';
import { account } from '../http/route';
import { integer, keyed, list, noLongerThan, number, text, writing, written } from '../http/shapes';
import {
  attachmentsTo,
  namesShared,
  ownActiveAttachment,
  sharedTeacher,
  ownEstablishment,
  yearOfClass,
} from './directorAccess';

type Shape<Sent> = Record<keyof Sent, v.GenericSchema>;
const week = v.pipe(integer, v.minValue(1), v.maxValue(53));
const percentage = v.nullable(v.pipe(number, v.minValue(0), v.maxValue(100)));
/** Of one class. */
const mostPupils = 300;
const register = v.strictObject({
  jours_ouvres: integer,
  jours_renseignes: integer,
  taux_classe: percentage,
  taux_garcons: percentage,
  taux_filles: percentage,
  seuil: number,
  a_surveiller: v.optional(list(v.strictObject({ nom: text, assiduite: number }), mostPupils)),
} satisfies Shape<WeeklyRegister>);

const texts = v.tuple([writing, writing]);
/** What the director's phone draws as it stands. */
const content = v.pipe(
  v.partial(
    v.strictObject({
      ...{ niveau: text, revision: v.boolean(), periode: text, colonnes: list(texts) },
      jours: list(v.strictObject({ nom: text, date: text, cases: keyed(list(texts)) })),
    } satisfies Shape<SentJournal>),
  ),
  noLongerThan(1_000_000),
);

/** The weeks of a class's journal: sent by the teacher, visaed or sent back by the director. */
export const directorJournalRoutes = [
  account(
    'POST /directeur/journal/soumettre',
    {
      body: {
        rattachement_id: text,
        semaine: week,
        lundi: v.pipe(text, v.isoDate()),
        contenu: content,
        /** The first phones left it out: what was sent before stays. */
        registre: v.optional(v.nullable(register)),
        /** What the phone knows of the week; one that doesn't say is believed to know all. */
        connu: v.optional(v.nullable(v.strictObject({ id: text, statut: text }))),
      },
    },
    ({ body: { connu, registre, ...body }, ...call }): SubmissionAnswer => {
      const attachment = ownActiveAttachment(call, body.rattachement_id);
      const before = journalsOf(call.data, attachment).find(({ semaine }) => semaine === body.semaine);
      const yearBefore = before && schoolYearOfDay(before.lundi);
      if (yearBefore && yearBefore !== schoolYearOfDay(body.lundi))
        throw new Refusal(
          `Cette classe a déjà envoyé sa semaine ${body.semaine} en ${yearBefore} : vérifiez la date, ou choisissez la classe de cette année.`,
          'JOURNAL_AUTRE_ANNEE',
        );
      const rattachement_id = before?.rattachement_id ?? body.rattachement_id;
      const registerBefore = before?.lundi === body.lundi ? before.registre : null;
      const sent = {
        ...{ ...body, rattachement_id },
        registre: registre === undefined ? registerBefore : registre && withSharedNames(registre, attachment),
      };
      // A phone that never heard the answer sends the same again: for the direction, nothing is new.
      if (before && before.statut !== 'A_REVOIR' && dequal({ ...before, ...sent }, before))
        return { soumission: before };
      const now = ownJournal(call.data, attachment, body.semaine);
      if (connu !== undefined && (connu?.id !== now?.id || connu?.statut !== now?.statut))
        throw new Refusal('Cette semaine a changé depuis que ce journal a été ouvert : relisez-la.', 'JOURNAL_CHANGE');
      const version = (before?.version ?? 0) + 1;
      const undecided = {
        statut: 'SOUMIS' as const,
        soumis_le: call.now().toISOString(),
        // What the director asked for stays beside the new text until that is decided.
        ...{ decide_le: null, visa_nom: null, visa_titre: null, commentaire: before?.commentaire ?? null },
      };
      const journal = call.data.journals.set(journalKey(sent), {
        ...(before?.statut === 'VISE' && isSameWeek(before, sent) ? before : undecided),
        ...sent,
        id: nameOfSending(before?.id ?? newOperationId(call.random), version),
        version,
      });
      return { soumission: journal };
    },
  ),
  account(
    'GET /directeur/journal/ma-soumission',
    { query: { rattachement_id: text, semaine: v.pipe(text, v.toNumber(), week) } },
    (call): SubmissionAnswer => {
      const attachment = ownActiveAttachment(call, call.query.rattachement_id);
      return { soumission: ownJournal(call.data, attachment, call.query.semaine) ?? null };
    },
  ),

  account('GET /directeur/journaux', {}, (call): JournalsAnswer => {
    const classOf = ({ classroom_id }: Attachment) => call.data.classes.get(classroom_id)?.record;
    const attached = attachmentsTo(call.data, ownEstablishment(call).id)
      .filter(({ statut }) => statut === 'ACTIF')
      .toSorted((one, other) => compareClasses(classOf(one), classOf(other)));
    // Each school year has its week 3, and its own classes.
    const weeks = new Map<string, Map<Attachment, Journal>>();
    for (const attachment of attached)
      for (const journal of journalsOf(call.data, attachment)) {
        const week = `${schoolYearOfDay(journal.lundi)}|${journal.semaine}`;
        weeks.set(week, (weeks.get(week) ?? new Map<Attachment, Journal>()).set(attachment, journal));
      }
    return {
      semaines: [...weeks.values()]
        .map((sent) => {
          const { semaine, lundi } = [...sent.values()].at(-1)!;
          const classes = attached.flatMap((attachment): ClassJournal | [] => {
            const journal = sent.get(attachment);
            if (!journal && !owesJournal(call.data, attachment, lundi)) return [];
            return {
              journal_id: journal?.id ?? null,
              rattachement_id: attachment.id,
              classe: classOf(attachment)?.nom ?? '',
              ...(journal ? senderOf(call.data, journal, attachment) : sharedTeacher(attachment)),
              statut: journal?.statut ?? 'NON_SOUMIS',
            };
          });
          const having = (statut: string) => classes.filter((one) => one.statut === statut).length;
          const counts = { a_viser: having('SOUMIS'), visees: having('VISE'), non_soumis: having('NON_SOUMIS') };
          return { semaine, lundi, ...counts, classes };
        })
        .toSorted((one, other) => other.lundi.localeCompare(one.lundi)),
    };
  }),
  account('GET /directeur/journal', { query: { id: text } }, (call): JournalAnswer => {
    const { journal, attachment } = journalHere(call, call.query.id);
    return {
      ...journal,
      ...senderOf(call.data, journal, attachment),
      registre: journal.registre && withSharedNames(journal.registre, attachment),
    };
  }),
  account(
    'POST /directeur/journal/decider',
    { body: { journal_id: text, viser: v.boolean(), commentaire: v.nullable(written('commentaire')) } },
    (call) => {
      const { journal_id, viser, commentaire } = call.body;
      const { journal } = journalHere(call, journal_id);
      if (journal.id !== journal_id)
        throw new Refusal("L'enseignant a renvoyé cette semaine : lisez d'abord le nouveau texte.", 'JOURNAL_RENVOYE');
      if (journal.statut === (viser ? 'VISE' : 'A_REVOIR') && (viser || journal.commentaire === commentaire)) return;
      if (journal.statut !== 'SOUMIS') throw new Refusal('Ce journal a déjà reçu une décision.', 'JOURNAL_DECIDE');
      if (!viser && !commentaire?.trim()) throw new Refusal('Indiquez ce qui est à corriger.', 'COMMENTAIRE_ABSENT');
      const { role } = ownEstablishment(call);
      call.data.journals.set(journalKey(journal), {
        ...journal,
        statut: viser ? 'VISE' : 'A_REVOIR',
        decide_le: call.now().toISOString(),
        ...{ visa_nom: role.nom, visa_titre: role.titre, commentaire: viser ? null : commentaire },
      });
    },
  ),
];

/** Who first sent the week, as long as that agreement was not taken back: another teacher may have attached the class since. */
function senderOf(data: Data, { rattachement_id }: Journal, attachment: Attachment) {
  const { nom_enseignant, civilite, accord } = data.attachments.get(rattachement_id)!;
  return sharedTeacher({ ...attachment, nom_enseignant, civilite, accord: accord && attachment.accord });
}

/** A week sent without the agreement stays without names, also once it is given again. */
const withSharedNames = ({ a_surveiller, ...figures }: NonNullable<Journal['registre']>, attachment: Attachment) => ({
  ...figures,
  ...(namesShared(attachment) && { a_surveiller }),
});

/**
 * A kindergarten class writes no journal, nobody does for a class that its teacher has put away, and none was to be sent
 * before the class was attached.
 */
function owesJournal(data: Data, attachment: Attachment, monday: Day): boolean {
  const record = data.classes.get(attachment.classroom_id)?.record;
  if (!record?.active || isKindergartenLevel(record.niveau)) return false;
  const since = dayOf(new Date(attachment.decide_le ?? attachment.demande_le));
  return yearOfClass(data, attachment) === schoolYearOfDay(monday) && since < addDays(monday, 7);
}

const journalKey = ({ rattachement_id, semaine }: Pick<Journal, 'rattachement_id' | 'semaine'>) =>
  `${rattachement_id}|${semaine}`;
