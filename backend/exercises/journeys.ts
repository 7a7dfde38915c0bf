import { twoDigits } from '../../src/core/days';
import type { Draft, Rule, Task } from './exercise';
import { told, type Tale } from './filled';
import { written } from './numbers';

/** Lasting, going and arriving; distances on maps and along roads. */
export const journeyRules: readonly Rule[] = [
  { when: /minutes|quart d'heure|calculer une durée|l'heure d'/i, make: lasting },
  { when: /additionner des durées|heures, minutes/i, make: addedTimes },
  { when: /additionner des durées/i, make: lasting },
  { when: /vitesse|distance ou une durée/i, make: (task) => told(speeds, drive)(task) },
  { when: /échelles?\b/i, make: (task) => told(scales, measured)(task) },
  // every other one asks how long something is in the world
  {
    when: /distance réelle/i,
    make: (task) =>
      told(
        scales.filter((_, place) => place % 2 === 0),
        measured,
      )(task),
  },
  {
    when: /intervalles/i,
    make: (task) => told(intervals, ({ draw }) => [draw.number(3, 8), draw.number(6, 20)] as const)(task),
  },
];

/** `8 h 05`, from the minutes since midnight. */
export const clockTime = (time: number): string =>
  time % 60 === 0 ? `${time / 60} h` : `${Math.floor(time / 60)} h ${twoDigits(time % 60)}`;
/** `1 h 05 min`, `45 min`. */
export const duration = (minutes: number): string =>
  minutes < 60
    ? `${minutes} min`
    : minutes % 60 === 0
      ? `${minutes / 60} h`
      : `${Math.floor(minutes / 60)} h ${twoDigits(minutes % 60)} min`;

interface Stay {
  readonly begins: number;
  readonly lasts: number;
}
const later = ({ begins, lasts }: Stay) => `${clockTime(begins)} + ${duration(lasts)} = ${clockTime(begins + lasts)}`;
const ending: readonly Tale<Stay>[] = [
  (stay) => [
    `La réunion des parents commence à ${clockTime(stay.begins)} et dure ${duration(stay.lasts)}. À quelle heure finit-elle ?`,
    `${later(stay)}. Elle finit à ${clockTime(stay.begins + stay.lasts)}.`,
  ],
  (stay) => [
    `Awa part au village à ${clockTime(stay.begins)}. Elle voyage pendant ${duration(stay.lasts)}. À quelle heure arrive-t-elle ?`,
    `${later(stay)}. Elle arrive à ${clockTime(stay.begins + stay.lasts)}.`,
  ],
  (stay) => [
    `Le car part à ${clockTime(stay.begins)}. Le trajet dure ${duration(stay.lasts)}. À quelle heure le car arrive-t-il ?`,
    `${later(stay)}. Le car arrive à ${clockTime(stay.begins + stay.lasts)}.`,
  ],
];
const between: readonly Tale<Stay>[] = [
  (stay) => [
    `Un spectacle commence à ${clockTime(stay.begins)} et finit à ${clockTime(stay.begins + stay.lasts)}. Combien de temps dure-t-il ?`,
    `De ${clockTime(stay.begins)} à ${clockTime(stay.begins + stay.lasts)}, il y a ${duration(stay.lasts)}. Le spectacle dure ${duration(stay.lasts)}.`,
  ],
  (stay) => [
    `Koffi a travaillé au champ pendant ${duration(stay.lasts)}. Il s'arrête à ${clockTime(stay.begins + stay.lasts)}. À quelle heure a-t-il commencé ?`,
    `${clockTime(stay.begins + stay.lasts)} − ${duration(stay.lasts)} = ${clockTime(stay.begins)}. Il a commencé à ${clockTime(stay.begins)}.`,
  ],
];

function lasting(task: Task): Draft | undefined {
  const { level, lesson } = task;
  if (level.startsWith('CP')) return undefined;
  const toArrive = /arrivée/i.test(lesson.title);
  return told(toArrive ? ending : [...ending, ...between], ({ draw }) =>
    level === 'CE1'
      ? { begins: 60 * draw.number(8, 15) + draw.one([0, 15, 30]), lasts: draw.one([15, 30, 45]) }
      : {
          begins: 60 * draw.number(7, 15) + 5 * draw.number(0, 11),
          lasts: 5 * (level === 'CE2' ? draw.number(4, 17) : draw.number(13, 50)),
        },
  )(task);
}

/** Minutes that make another hour. */
function addedTimes({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const sums = draw.several(4, () =>
    draw.until(
      () => [5 * draw.number(13, 40), 5 * draw.number(13, 40)] as const,
      ([one, other]) => (one % 60) + (other % 60) > 60,
    ),
  );
  return {
    consigne: 'Calcule ces durées.',
    sujet: [['items', sums.map(([one, other]) => `${duration(one)} + ${duration(other)} = ……`)]],
    corrige: [
      ['items', sums.map(([one, other]) => `${duration(one)} + ${duration(other)} = ${duration(one + other)}`)],
    ],
  };
}

type Two = readonly [number, number];
const drive = ({ draw }: Task): Two => [10 * draw.number(4, 9), draw.number(2, 6)];
const speeds: readonly Tale<Two>[] = [
  ([speed, hours]) => [
    `Un car roule à ${speed} km par heure. Quelle distance parcourt-il en ${hours} heures ?`,
    `${speed} × ${hours} = ${speed * hours}. Il parcourt ${speed * hours} km.`,
  ],
  ([speed, hours]) => [
    `Un camion parcourt ${speed * hours} km en ${hours} heures. Quelle est sa vitesse moyenne ?`,
    `${speed * hours} : ${hours} = ${speed}. Sa vitesse moyenne est de ${speed} km par heure.`,
  ],
  ([speed, hours]) => [
    `Un train roule à ${speed} km par heure. Combien de temps met-il pour faire ${speed * hours} km ?`,
    `${speed * hours} : ${speed} = ${hours}. Il met ${hours} heures.`,
  ],
  ([speed, hours]) => [
    `Une moto part à 7 h et roule à ${speed} km par heure. À quelle heure a-t-elle parcouru ${speed * hours} km ?`,
    `${speed * hours} : ${speed} = ${hours} ; 7 h + ${hours} h = ${7 + hours} h. Elle a parcouru ${speed * hours} km à ${7 + hours} h.`,
  ],
];

const measured = ({ draw }: Task): Two => [draw.one([200, 500]), draw.number(5, 25)];
const scales: readonly Tale<Two>[] = [
  ([scale, length]) => [
    `Sur un plan à l'échelle 1/${written(scale)}, la cour de l'école mesure ${length} cm. Quelle est sa vraie longueur en mètres ?`,
    `${length} × ${written(scale)} = ${written(length * scale)} cm, soit ${written((length * scale) / 100)} m.`,
  ],
  ([, length]) => [
    `Une salle mesure ${written(length)} m de long. On la dessine à l'échelle 1/100. Quelle longueur a-t-elle sur le plan ?`,
    `${length} m = ${written(length * 100)} cm ; ${written(length * 100)} : 100 = ${length}. Elle mesure ${length} cm sur le plan.`,
  ],
  ([, length]) => [
    `Sur une carte, 1 cm représente 10 km. Deux villes sont à ${length} cm l'une de l'autre. Quelle distance les sépare ?`,
    `${length} × 10 = ${length * 10}. ${length * 10} km séparent les deux villes.`,
  ],
  ([scale, length]) => [
    `Une rue mesure ${written((length * scale) / 100)} m. Elle a ${length} cm sur le plan. Combien de mètres 1 cm du plan représente-t-il ?`,
    `${written((length * scale) / 100)} : ${length} = ${scale / 100}. 1 cm du plan représente ${scale / 100} m.`,
  ],
  ([, length]) => [
    `Le plan du quartier est à l'échelle 1/1 000. Le marché y mesure ${length} cm de long et 4 cm de large. Quelles sont ses vraies dimensions ?`,
    `1 cm du plan représente 1 000 cm, soit 10 m. Le marché mesure ${length * 10} m de long et 40 m de large.`,
  ],
];

const intervals: readonly Tale<Two>[] = [
  ([gap, count]) => [
    `On plante des arbres le long d'une allée de ${gap * count} m, un tous les ${gap} m, et un à chaque bout. Combien d'arbres faut-il ?`,
    `${gap * count} : ${gap} = ${count} intervalles ; ${count} + 1 = ${count + 1}. Il faut ${count + 1} arbres.`,
  ],
  ([gap, count]) => [
    `Un champ a ${gap * count} m de tour. On plante un poteau tous les ${gap} m tout autour. Combien de poteaux faut-il ?`,
    `La ligne est fermée : il y a autant de poteaux que d'intervalles. ${gap * count} : ${gap} = ${count}. Il faut ${count} poteaux.`,
  ],
  ([gap, count]) => [
    `${count} lampadaires éclairent une rue. Ils sont à ${gap * 5} m l'un de l'autre. Quelle distance y a-t-il du premier au dernier ?`,
    `${count} − 1 = ${count - 1} intervalles ; ${gap * 5} × ${count - 1} = ${written(gap * 5 * (count - 1))}. Il y a ${written(gap * 5 * (count - 1))} m.`,
  ],
  ([gap, count]) => [
    `Un menuisier scie une planche de ${gap * count} dm en morceaux de ${gap} dm. Combien de fois doit-il scier ?`,
    `${gap * count} : ${gap} = ${count} morceaux ; ${count} − 1 = ${count - 1}. Il doit scier ${count - 1} fois.`,
  ],
  ([gap, count]) => [
    `On accroche ${count} fanions sur une corde, un tous les ${gap * 10} cm, avec un fanion à chaque bout. Quelle est la longueur de la corde ?`,
    `${count} − 1 = ${count - 1} intervalles ; ${gap * 10} × ${count - 1} = ${written(gap * 10 * (count - 1))}. La corde mesure ${written(gap * 10 * (count - 1))} cm.`,
  ],
];
