import * as v from 'valibot';
import type { JsonMap } from '../../src/data/json';
import { dayOf } from '../../src/core/clock';
import { drawBelow, newLocalId } from '../../src/core/random';
import { primaryLevels, type PrimaryLevel } from '../../src/core/levels';
import { sumOf } from '../../src/core/numbers';
import { schoolYearForDate } from '../../src/features/calendar/schoolDays';
import { programmeWeekOf } from '../../src/features/calendar/usualWeeks';
import { printedParts, readTests, testTotal } from '../../src/features/testSubjects';
import { beside } from '../beside/beside';
import { own } from '../data/owners';
import { fileAnswer } from '../http/fileAnswer';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { printedFormat } from '../printing/answer';
import { mostSubjects } from './classes';
import { deviceId, integer, keyed, list, number, open, remark, text, writing, written } from '../http/shapes';
import { composeSubject, type ComposedSubject } from '../subjects/compose';
import { Asked } from '../subjects/drawing';
import { monthlyComposition } from '../subjects/monthly';
import { dictation, lessonsToEvaluate, sectionsOf, type SectionLesson } from '../subjects/sections';

const level = v.picklist(primaryLevels);
const ofDevice = { device_id: v.optional(deviceId) };
/** What the class marks its subjects out of. */
const totals = v.optional(keyed(v.pipe(number, v.minValue(1), v.maxValue(200)), mostSubjects));
/** The dictations that the teacher rewrote, by their identifier. */
const rewritten = { textes_dictee_modifies: v.optional(keyed(writing)) };
const composition = {
  ...rewritten,
  ...ofDevice,
  niveau: level,
  lecons: list(v.strictObject({ semaine: integer, discipline: text })),
  nombre_par_section: keyed(v.pipe(integer, v.minValue(1), v.maxValue(40))),
  completer_parties_vides: v.boolean(),
  /** What the last draw asked. */
  deja_vus: v.optional(list(text)),
  baremes: totals,
};
const question = open({ consigne: written('consigne'), points: number });
const part = open({ titre: remark, points: number, questions: list(question) });
const document = open({
  format: v.literal('sujet_editable'),
  epreuves: list(open({ titre: text, parties: list(part) })),
});

/** Tests made of lessons of the programme. */
export const subjectRoutes = [
  account('GET /sujets/lecons', { query: { niveau: level } }, ({ query, ...work }) => ({
    rubriques: sectionsOf(query.niveau).map(({ name }) => name),
    rubriques_sans_lecon: [dictation],
    lecons: lessonsOf(work, query.niveau).map(({ lesson, section, discipline, exercises }) => ({
      rubrique: section,
      discipline,
      intitule: lesson.title,
      semaine: lesson.week,
      nb_exercices: exercises.length,
    })),
  })),
  account('POST /sujets/composer', { body: composition }, ({ body, ...work }) => ({ document: compose(work, body) })),
  account('POST /sujets/proposer', { body: composition }, ({ body, ...work }) => keep(work, compose(work, body))),
  account(
    'POST /sujets/composition-mensuelle',
    {
      body: {
        ...{ ...ofDevice, ...rewritten, niveau: level, baremes: totals },
        numero: v.pipe(integer, v.minValue(1), v.maxValue(10)),
      },
    },
    ({ body: { niveau, numero, baremes, textes_dictee_modifies }, ...work }) => ({
      document: monthlyComposition(niveau, lessonsOf(work, niveau), numero, {
        totals: baremes,
        dictations: textes_dictee_modifies,
      }),
    }),
  ),
  account('POST /sujets/rendre', { body: { ...ofDevice, document } }, ({ body, ...work }) => keep(work, body.document)),
  account('GET /sujets/fichier', { query: { request_id: text, format: printedFormat } }, async ({ query, ...work }) => {
    const subject = own(work, work.data.subjects, query.request_id);
    if (!subject)
      throw new Refusal(
        "Ce sujet n'est plus au serveur. Touchez « Modifier le sujet », puis imprimez-le de nouveau.",
        undefined,
        404,
      );
    return fileAnswer(await beside(work, 'makeSubjectFile', subject.document as JsonMap, query.format), query.format);
  }),
];

const lessonsOf = ({ bank, content }: Work, niveau: PrimaryLevel): readonly SectionLesson[] =>
  lessonsToEvaluate(niveau, bank.ofLevel(content, niveau));

type Composition = v.InferOutput<v.StrictObjectSchema<typeof composition, undefined>>;

function compose(
  work: Work,
  {
    niveau,
    lecons,
    nombre_par_section,
    completer_parties_vides,
    deja_vus = [],
    baremes,
    textes_dictee_modifies,
  }: Composition,
): ComposedSubject {
  const lessons = lessonsOf(work, niveau);
  const today = dayOf(work.now());
  const isChosen = ({ lesson, discipline }: SectionLesson) =>
    lecons.some((wanted) => wanted.semaine === lesson.week && wanted.discipline === discipline);
  return composeSubject({
    level: niveau,
    lessons,
    chosen: lessons.filter(isChosen),
    week: programmeWeekOf(schoolYearForDate(work.content.calendar, today), today),
    counts: nombre_par_section,
    complete: completer_parties_vides,
    known: new Asked(deja_vus, lessons),
    totals: baremes,
    dictations: textes_dictee_modifies,
    seed: drawBelow(work.random, 1_000_000),
  });
}

/** The files are made when they are asked for. */
async function keep(work: Work, subject: object): Promise<Response> {
  const { data, account: owner, random } = work;
  const id = newLocalId(random, 'SUJET-', 12);
  data.subjects.set(id, { account: owner, document: subject });
  data.subjects.keepLast(20, ({ account: of }) => of === owner); // the phone keeps what it may ask for again
  const pages = await beside(work, 'countSubjectPages', subject as JsonMap);
  const papers = readTests(subject as JsonMap, () => '').map((test) => ({
    titre: test.titre,
    total: testTotal(test),
    count: printedParts(test).flatMap(({ questions }) => questions).length,
  }));
  return Response.json({
    status: 'SUCCESS',
    request_id: id,
    warnings: [],
    data: {
      request_id: id,
      formats: ['PDF', 'DOCX'],
      pages: { eleves: pages.pupils, corrige: pages.answers },
      totaux: papers.map(({ titre, total }) => ({ titre, total })),
      resume: {
        rubriques: papers.map(({ titre, count }) => ({ nom: titre, nb_exercices: count })),
        total_points_connus: sumOf(papers.map(({ total }) => total)),
      },
    },
  });
}
