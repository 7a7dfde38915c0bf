import type { Draft, Task } from './exercise';
import { numbersOf, written } from './numbers';

const people = [
  ['Awa', 'elle'],
  ['Koffi', 'il'],
  ['Adjoua', 'elle'],
  ['Yao', 'il'],
  ['Fatou', 'elle'],
  ['Moussa', 'il'],
] as const;
const things = ['mangues', 'bananes', 'cahiers', 'billes', 'tomates', 'crayons'];

interface Story {
  readonly text: string;
  readonly answer: string;
}

/** A small story whose operation the pupil has to find. */
export function problem(task: Task): Draft | undefined {
  const { lesson, level, draw } = task;
  const { title } = lesson;
  const stories = [
    ...(/ajout|addition|achat|prix|étapes|opération|monnaie|payer/i.test(title) ? [added] : []),
    ...(/retrait|soustraction|comparaison|monnaie|opération|vente/i.test(title) ? [taken] : []),
    ...(!level.startsWith('CP') && /multiplication|achat|prix|opération|étapes/i.test(title) ? [repeated] : []),
    ...(/^C(E2|M)/.test(level) && /partage|opération/i.test(title) ? [shared] : []),
    ...(/^C(E2|M)/.test(level) && /bénéfice|vente|prix/i.test(title) ? [sold] : []),
  ];
  if (stories.length === 0) return undefined;
  const { text, answer } = draw.one(stories)(task);
  return {
    consigne: 'Résous ce problème.',
    sujet: [
      ['p', text],
      ['lignes', 2],
    ],
    corrige: [['p', answer]],
  };
}

const amounts = (task: Task): readonly [number, number] => {
  const most = Math.min(numbersOf(task).highest, 900);
  const one = task.draw.number(Math.ceil(most / 5), Math.floor((most * 3) / 5));
  return [one, task.draw.number(1, Math.max(1, Math.min(one - 1, most - one)))];
};

function added(task: Task): Story {
  const [[name, pronoun], thing] = [task.draw.one(people), task.draw.one(things)];
  const [a, b] = amounts(task);
  return {
    text: `${name} a ${a} ${thing}. Sa grande sœur lui en donne encore ${b}. Combien de ${thing} a-t-${pronoun} maintenant ?`,
    answer: `${a} + ${b} = ${a + b}. ${name} a maintenant ${a + b} ${thing}.`,
  };
}
function taken(task: Task): Story {
  const [[name, pronoun], thing] = [task.draw.one(people), task.draw.one(things)];
  const [a, b] = amounts(task);
  return {
    text: `${name} avait ${a} ${thing}. ${pronoun === 'il' ? 'Il' : 'Elle'} en a vendu ${b}. Combien lui en reste-t-il ?`,
    answer: `${a} − ${b} = ${a - b}. Il lui en reste ${a - b}.`,
  };
}
function repeated({ draw, level }: Task): Story {
  const [name] = draw.one(people);
  const thing = draw.one(things);
  const [count, price] = [draw.number(3, level === 'CE1' ? 5 : 12), 25 * draw.number(1, level === 'CE1' ? 4 : 12)];
  return {
    text: `${name} achète ${count} ${thing} à ${price} F l'unité. Quelle somme faut-il payer ?`,
    answer: `${price} × ${count} = ${written(price * count)}. Il faut payer ${written(price * count)} F.`,
  };
}
function shared({ draw }: Task): Story {
  const thing = draw.one(things);
  const [count, each] = [draw.number(4, 12), draw.number(6, 30)];
  return {
    text: `Le maître partage ${count * each} ${thing} également entre ${count} groupes d'élèves. Combien de ${thing} chaque groupe reçoit-il ?`,
    answer: `${count * each} ÷ ${count} = ${each}. Chaque groupe reçoit ${each} ${thing}.`,
  };
}
function sold({ draw }: Task): Story {
  const [bought, gain] = [500 * draw.number(6, 40), 250 * draw.number(2, 12)];
  return {
    text: `Une commerçante achète un sac de riz à ${written(bought)} F. Elle le revend à ${written(bought + gain)} F. Quel est son bénéfice ?`,
    answer: `${written(bought + gain)} − ${written(bought)} = ${written(gain)}. Son bénéfice est de ${written(gain)} F.`,
  };
}
