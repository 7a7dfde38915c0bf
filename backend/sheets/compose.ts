import { isPreparatoryLevel, type Level } from '../../src/core/levels';
import { booksOf, modelOfPnapas, type Lesson } from './lessons';
import { firstReading } from './firstReading';
import { frenchMethods } from './frenchMethods';
import type { Method, Step } from './method';
import { otherMethods } from './otherMethods';
import { numbered, type SheetExercise } from './sheetExercises';

export interface SheetWish {
  readonly level: Level;
  readonly lesson: Lesson;
  readonly model: string;
  readonly edition: string | null;
  /** From 1; nothing where the lesson has one session only. */
  readonly session: number | undefined;
  readonly type: string | null;
  /** What the teacher wrote on the form: `Duree`, `Semaine`, `Date`, `NumeroFiche`. */
  readonly header: Readonly<Record<string, string>>;
  /** A text that belongs to the lesson: of a dictation or a poem. */
  readonly text: string | undefined;
  /** Those that the bank has for the lesson. */
  readonly exercises: readonly SheetExercise[];
  readonly observations: boolean;
}

/** A whole lesson sheet, put together from the way in which its subject is taught. */
export function composeSheet(wish: SheetWish) {
  const { level, lesson, model, type, header } = wish;
  const method = methodOf(lesson, level);
  const fill = (text: string) => text.replaceAll('{leçon}', quoted(lesson.title)).replaceAll('{niveau}', level);
  const session = `${wish.session ?? 1} / ${lesson.sessions}`;
  const steps = stepsOf(method, wish);
  const titled = type && typeTitles[type];
  const onPaper = type === 'exercices' || lesson.evaluation;
  const asked = method === frenchMethods['Dictee'] ? [] : exercisesOf(wish, onPaper ? 4 : 2);
  const askedAt = onPaper ? steps.findIndex(({ part }) => part === 'II') : steps.length - 1;
  return {
    modele: model,
    niveau: level,
    discipline: lesson.discipline,
    sous_matiere: lesson.label,
    position: lesson.title,
    seance: session,
    titre_affiche: [lesson.label, level].join(' '),
    en_tete: {
      Competence: method.competence,
      Theme: lesson.label,
      Position: lesson.title,
      Seance: titled ? `${session} : ${titled}` : `${session} : ${sessionTitle(lesson, wish.session ?? 1)}`,
      Documents: documentsOf(wish),
      Materiels: method.materials,
      ...header,
    },
    habiletes_contenus: method.skills.map(([habilete, contenu]) => ({ habilete, contenu: fill(contenu) })),
    deroulement: [
      ...steps.map(({ part, step }, index) => {
        const [label, teacher, strategy, pupils, board] = step;
        const answers = index === steps.length - 1 && asked.length > 0 && numbered(asked.map(({ answer }) => answer));
        const written = answers || (board && writtenOf(fill(board), wish));
        return {
          phase: `${partNames[part]} : ${fill(label)}${model === modelOfPnapas ? roleOf(steps, index) : ''}`,
          consigne: [fill(teacher), index === askedAt && numbered(asked.map(({ question }) => question))]
            .filter(Boolean)
            .join('\n'),
          modalite: strategy,
          production: fill(pupils),
          ...(step === presentation && { situation: fill(method.situation) }),
          ...(written && { trace_ecrite: written }),
        };
      }),
      ...(wish.observations ? [observationFrame] : []),
    ],
  };
}

/** Each session has its own, as long as there are enough. */
function exercisesOf({ exercises: all, session = 1 }: SheetWish, count: number): readonly SheetExercise[] {
  const first = (session - 1) * count;
  return first < all.length ? all.slice(first, first + count) : all.slice(0, count);
}

/** A quotation within another one has other marks; a mark never stands alone on a line. */
const quoted = (title: string): string => `«\u00a0${title.replace(/« ?/g, '“').replace(/ ?»/g, '”')}\u00a0»`;

const partNames = { I: 'I. Présentation', II: 'II. Développement', III: 'III. Évaluation' } as const;
interface PlacedStep {
  readonly part: keyof typeof partNames;
  readonly step: Step;
}
const typeTitles: Readonly<Record<string, string>> = {
  approfondissement: 'Approfondissement des notions acquises',
  exercices: 'Exercices',
};

const observationFrame = {
  phase: `${partNames.III} : Observations / bilan de la séance`,
  consigne: 'Élèves présents : …… Élèves ayant réussi : …… Difficultés remarquées : ……',
  modalite: '',
  production: 'À reprendre à la prochaine séance : ……',
};

/** « Les mots du marché » have meanings, and no rule. */
const aboutWords =
  /^(les|le) (mots (de|des|du|qui disent)\b|mots savants|vocabulaire|noms de métiers$|objets|outils|parties|liens|cris|noms des petits|verbes de mouvement|termes)/i;

function methodOf({ discipline, subSubject, title }: Lesson, level: Level): Method {
  if (!subSubject) return otherMethods[discipline]!;
  if (/^dictée/i.test(title)) return frenchMethods['Dictee']!;
  if (subSubject === 'Lecture' && isPreparatoryLevel(level)) return firstReading;
  if (subSubject === 'Graphisme') return frenchMethods['Ecriture']!;
  if (subSubject === 'Exploitation_de_texte_1' && aboutWords.test(title)) return frenchMethods['Vocabulaire']!;
  return frenchMethods[subSubject] ?? frenchMethods['Exploitation_de_texte']!;
}

/** What is shown, said or made in front of the class: no written test tells whether it is known. */
const isPractical = ({ discipline, subSubject = discipline }: Lesson): boolean =>
  ['EPS', 'AEC', 'Poesie', 'Expression_orale'].includes(subSubject);

function stepsOf(method: Method, wish: SheetWish): readonly PlacedStep[] {
  const { lesson, type, session = 1 } = wish;
  const review = method.reviews[(lesson.firstSheet + session - 2) % method.reviews.length]!;
  const isDictation = method === frenchMethods['Dictee'];
  if (type === 'exercices') return place([], exercises, correction);
  if (type === 'approfondissement') return place([review], [...method.practise, ...deepening], method.evaluate);
  if (lesson.evaluation && isPractical(lesson)) return place([instructions], performance, appreciation);
  if (lesson.evaluation && !isDictation) return place([instructions], assessment, correction);
  const first = [review, presentation];
  if (lesson.revision && !isPractical(lesson) && !isDictation) return place(first, revision, method.evaluate);
  if (session > 1) return place(first, method.practise, method.evaluate);
  return place(first, isShown(wish) && !isDictation ? modelling : method.discover, method.evaluate);
}

/** Where this model is taught, the teacher first shows how a calculation or a rule of the language works. */
const isShown = ({ model, lesson: { discipline, subSubject = discipline, title } }: SheetWish): boolean =>
  model === modelOfPnapas && /^(Mathematiques|Exploitation_de_texte_.)$/.test(subSubject) && !aboutWords.test(title);

const place = (first: readonly Step[], then: readonly Step[], last: Step): PlacedStep[] => [
  ...first.map((step) => ({ part: 'I', step }) as const),
  ...then.map((step) => ({ part: 'II', step }) as const),
  { part: 'III', step: last },
];

const presentation: Step = [
  'Mise en situation',
  "Lit ou raconte la situation d'apprentissage, la fait reformuler, puis annonce la leçon : {leçon}.",
  'TC',
  "Écoutent, disent qui parle, quel est le problème et ce qu'ils vont apprendre.",
];
const deepening: readonly Step[] = [
  [
    'Travail par groupes de besoin',
    'Reprend {leçon} avec les élèves en difficulté ; donne aux autres des exercices plus complexes.',
    'TG',
    'Travaillent dans leur groupe, avec le maître ou en autonomie.',
  ],
];
const exercises: readonly Step[] = [
  [
    'Consignes',
    'Écrit au tableau les exercices sur {leçon}, du plus facile au plus difficile, et fait lire les consignes.',
    'TC',
    "Lisent les consignes et demandent ce qui n'est pas compris.",
  ],
  [
    'Travail individuel',
    'Passe entre les rangs, encourage et note les erreurs fréquentes.',
    'TI',
    'Font les exercices dans le cahier, sans aide.',
  ],
];
const correction: Step = [
  'Correction',
  'Fait corriger au tableau par les élèves et fait expliquer les erreurs les plus fréquentes.',
  'TC',
  'Corrigent leur travail et disent ce qui est à revoir.',
  'La correction',
];
const instructions: Step = [
  'Mise en condition',
  'Installe les élèves, rappelle ce qui est évalué et le temps dont ils disposent.',
  'TC',
  'Préparent leur matériel et écoutent les consignes.',
];
const performance: readonly Step[] = [
  [
    'Rappel des critères',
    'Dit ce qui sera observé et le fait montrer une fois.',
    'TC',
    "Écoutent et redisent ce qu'il faut réussir.",
  ],
  [
    'Passage',
    'Fait passer les élèves seuls ou par petits groupes et note ce qui est réussi.',
    'TI/TG',
    "Montrent ce qu'ils savent faire ; les autres observent sans se moquer.",
  ],
];
const appreciation: Step = [
  'Bilan',
  'Dit à chacun un point réussi et un point à travailler.',
  'TC',
  "Disent ce qu'ils ont réussi et ce qu'ils veulent améliorer.",
];
const revision: readonly Step[] = [
  [
    'Rappel des leçons',
    "Fait redire l'essentiel de chaque leçon à revoir et demande un exemple.",
    'TC',
    "Redisent ce qu'ils ont retenu et donnent des exemples.",
  ],
  [
    'Exercices gradués',
    'Donne des exercices sur chaque leçon, du plus facile au plus difficile, et aide ceux qui hésitent.',
    'TI/TG',
    'Travaillent seuls, puis comparent par deux.',
    'La correction des exercices',
  ],
];
const modelling: readonly Step[] = [
  [
    'Modelage',
    'Présente {leçon} au tableau avec deux exemples et dit à voix haute chaque étape.',
    'TC',
    'Regardent, écoutent, puis redisent les étapes.',
    'Un exemple, étape par étape',
  ],
  [
    'Pratique guidée',
    'Fait faire deux autres exemples avec la classe, puis par deux, et corrige tout de suite.',
    'TG/TC',
    'Font les exemples, expliquent chaque étape et se corrigent.',
  ],
  [
    'Pratique autonome',
    "Donne un exercice semblable sur l'ardoise et aide ceux qui hésitent.",
    'TI',
    'Travaillent seuls, montrent leur ardoise et corrigent.',
  ],
];
const assessment: readonly Step[] = [
  [
    'Lecture des consignes',
    'Lit chaque exercice de {leçon} et le fait reformuler, sans donner la réponse.',
    'TC',
    'Reformulent les consignes.',
  ],
  ['Passation', 'Surveille, rassure et laisse travailler seul.', 'TI', 'Répondent seuls, puis relisent leur travail.'],
];

const sessionTitle = ({ evaluation, revision, sessions }: Lesson, session: number): string => {
  if (evaluation) return 'Évaluation';
  if (revision) return 'Révision';
  if (session === 1) return 'Découverte';
  return session === sessions ? 'Consolidation' : 'Entraînement';
};
/** What a session is called in the list of those of a lesson. */
export { sessionTitle };

/** The teacher shows first, then all do it together, then each pupil alone. */
function roleOf(steps: readonly PlacedStep[], index: number): string {
  const { part, step } = steps[index]!;
  if (part !== 'II') return '';
  if (step[2].startsWith('TI')) return ' - tu fais';
  return steps[index - 1]?.part === 'II' ? ' - nous faisons' : ' - je fais';
}

const documentsOf = ({ level, lesson, edition }: SheetWish): string =>
  ['Programme officiel', edition ?? booksOf(level, lesson.discipline)[0]].filter(Boolean).join(' ; ');

/** The text of a dictation or of a poem stands where the sheet tells what is written on the board. */
const writtenOf = (written: string, { text }: SheetWish): string =>
  text && /^Le (poème|texte de la dictée)$/.test(written) ? text : written;
