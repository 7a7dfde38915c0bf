import { counted } from '../../src/core/numbers';
import { isLearnt } from './calculation';
import type { Draft, Rule, Task } from './exercise';
import { told, type Tale } from './filled';
import { numbersOf, written } from './numbers';

type Two = readonly [number, number];

/** What one may cost, in francs. */
const goods: readonly (readonly [one: string, least: number, most: number])[] = [
  ['une mangue', 25, 150],
  ['un pain', 100, 250],
  ['un stylo', 100, 200],
  ['un savon', 200, 500],
  ['un cahier', 150, 500],
  ['une gomme', 25, 100],
  ['un beignet', 10, 50],
  ['un bonbon', 5, 15],
];

const added: readonly Tale<Two>[] = [
  ([a, b]) => [
    `Awa a ${a} mangues. Sa grande sœur lui en donne ${b}. Combien de mangues a-t-elle maintenant ?`,
    `${a} + ${b} = ${a + b}. Awa a maintenant ${a + b} mangues.`,
  ],
  ([a, b]) => [
    `Il y a ${a} personnes dans le car. ${b} autres montent. Combien de personnes y a-t-il maintenant ?`,
    `${a} + ${b} = ${a + b}. Il y a maintenant ${a + b} personnes dans le car.`,
  ],
  ([a, b]) => [
    `Zadi ramasse ${a} citrons le matin et ${b} citrons le soir. Combien de citrons a-t-il ramassés ?`,
    `${a} + ${b} = ${a + b}. Zadi a ramassé ${a + b} citrons.`,
  ],
  ([a, b]) => [
    `Il y a ${a} chèvres et ${b} moutons dans l'enclos. Combien d'animaux y a-t-il en tout ?`,
    `${a} + ${b} = ${a + b}. Il y a ${a + b} animaux dans l'enclos.`,
  ],
  ([a, b]) => [
    `Marie a lu ${a} pages lundi et ${b} pages mardi. Combien de pages a-t-elle lues ?`,
    `${a} + ${b} = ${a + b}. Marie a lu ${a + b} pages.`,
  ],
];
const taken: readonly Tale<Two>[] = [
  ([a, b]) => [
    `Koffi avait ${a} billes. Il en a perdu ${b}. Combien de billes lui reste-t-il ?`,
    `${a} − ${b} = ${a - b}. Il lui reste ${counted(a - b, 'bille')}.`,
  ],
  ([a, b]) => [
    `${a} oiseaux sont sur un arbre. ${b} s'envolent. Combien d'oiseaux reste-t-il sur l'arbre ?`,
    `${a} − ${b} = ${a - b}. Il reste ${counted(a - b, 'oiseau', 'oiseaux')} sur l'arbre.`,
  ],
  ([a, b]) => [
    `Une vendeuse a ${a} pains. Elle en vend ${b}. Combien de pains lui reste-t-il ?`,
    `${a} − ${b} = ${a - b}. Il lui reste ${counted(a - b, 'pain')}.`,
  ],
  ([a, b]) => [
    `Le livre de Paul a ${a} pages. Il en a lu ${b}. Combien de pages doit-il encore lire ?`,
    `${a} − ${b} = ${a - b}. Paul doit encore lire ${counted(a - b, 'page')}.`,
  ],
  ([a, b]) => [
    `Il y a ${a} œufs dans le panier. ${b} œufs sont cassés. Combien d'œufs sont entiers ?`,
    `${a} − ${b} = ${a - b}. Il y a ${counted(a - b, 'œuf entier', 'œufs entiers')}.`,
  ],
];
const compared: readonly Tale<Two>[] = [
  ([a, b]) => [
    `Awa a ${a} billes. Koffi en a ${b}. Combien de billes Awa a-t-elle de plus ?`,
    `${a} − ${b} = ${a - b}. Awa a ${counted(a - b, 'bille')} de plus.`,
  ],
  ([a, b]) => [
    `L'équipe rouge a marqué ${a} points. L'équipe verte en a marqué ${b}. Combien de points l'équipe verte a-t-elle de moins ?`,
    `${a} − ${b} = ${a - b}. L'équipe verte a ${counted(a - b, 'point')} de moins.`,
  ],
  ([a, b]) => [
    `Il y a ${a} élèves dans la cour et ${b} élèves dans la classe. Combien d'élèves y a-t-il de plus dans la cour ?`,
    `${a} − ${b} = ${a - b}. Il y a ${counted(a - b, 'élève')} de plus dans la cour.`,
  ],
  ([a, b]) => [
    `La corde bleue mesure ${a} m. La corde jaune mesure ${b} m. De combien de mètres la corde bleue est-elle plus longue ?`,
    `${a} − ${b} = ${a - b}. La corde bleue est plus longue de ${a - b} m.`,
  ],
  ([a, b]) => [
    `Le sac de Rose pèse ${b} kg. Le sac de Yao pèse ${a} kg. Quel sac est le plus lourd, et de combien de kilos ?`,
    `${a} − ${b} = ${a - b}. Le sac de Yao est le plus lourd, de ${a - b} kg.`,
  ],
];

/** From CE2 on, what a harvest, a town or a stadium counts. */
const addedMore: readonly Tale<Two>[] = [
  ([a, b]) => [
    `Une coopérative a récolté ${written(a)} kg de cacao en novembre et ${written(b)} kg en décembre. Combien de kilos a-t-elle récoltés en tout ?`,
    `${written(a)} + ${written(b)} = ${written(a + b)}. Elle a récolté ${written(a + b)} kg de cacao.`,
  ],
  ([a, b]) => [
    `Un village compte ${written(a)} habitants, le village voisin ${written(b)}. Combien d'habitants les deux villages ont-ils ensemble ?`,
    `${written(a)} + ${written(b)} = ${written(a + b)}. Ils ont ensemble ${written(a + b)} habitants.`,
  ],
];
const takenMore: readonly Tale<Two>[] = [
  ([a, b]) => [
    `Un stade a ${written(a)} places. ${written(b)} billets sont vendus. Combien de places sont encore libres ?`,
    `${written(a)} − ${written(b)} = ${written(a - b)}. Il y a encore ${written(a - b)} places libres.`,
  ],
  ([a, b]) => [
    `Un camion transporte ${written(a)} kg de riz. Il en livre ${written(b)} kg à Daloa. Combien de kilos reste-t-il dans le camion ?`,
    `${written(a)} − ${written(b)} = ${written(a - b)}. Il reste ${written(a - b)} kg de riz dans le camion.`,
  ],
];

const repeated: readonly Tale<Two>[] = [
  ([count, each]) => [
    `Un champ a ${count} rangées de ${each} pieds de maïs. Combien de pieds de maïs y a-t-il ?`,
    `${each} × ${count} = ${written(each * count)}. Il y a ${written(each * count)} pieds de maïs.`,
  ],
  ([count, each]) => [
    `Une caisse contient ${each} bouteilles. Combien de bouteilles y a-t-il dans ${count} caisses ?`,
    `${each} × ${count} = ${written(each * count)}. Il y a ${written(each * count)} bouteilles.`,
  ],
  ([count, each]) => [
    `Un car transporte ${each} voyageurs. Combien de voyageurs ${count} cars transportent-ils ?`,
    `${each} × ${count} = ${written(each * count)}. Ils transportent ${written(each * count)} voyageurs.`,
  ],
  ([count, each]) => [
    `Un beignet coûte ${each} F. Fatou en achète ${count}. Combien paie-t-elle ?`,
    `${each} × ${count} = ${written(each * count)}. Fatou paie ${written(each * count)} F.`,
  ],
  ([count, each]) => [
    `Un cahier a ${each} pages. Combien de pages y a-t-il dans ${count} cahiers ?`,
    `${each} × ${count} = ${written(each * count)}. Il y a ${written(each * count)} pages.`,
  ],
];

interface Share {
  readonly count: number;
  readonly each: number;
  /** How the class finds it. */
  readonly found: string;
}
const shared: readonly Tale<Share>[] = [
  ({ count, each, found }) => [
    `${count} enfants se partagent ${count * each} mangues. Chacun en reçoit autant. Combien de mangues chaque enfant reçoit-il ?`,
    `${found}. Chaque enfant reçoit ${each} mangues.`,
  ],
  ({ count, each, found }) => [
    `Maman range ${count * each} œufs dans ${count} paniers. Elle met autant d'œufs dans chaque panier. Combien d'œufs y a-t-il dans un panier ?`,
    `${found}. Il y a ${each} œufs dans un panier.`,
  ],
  ({ count, each, found }) => [
    `Le maître donne ${count * each} cahiers à ${count} groupes. Chaque groupe en reçoit autant. Combien de cahiers un groupe reçoit-il ?`,
    `${found}. Un groupe reçoit ${each} cahiers.`,
  ],
  ({ count, each, found }) => [
    `Zadi plante ${count * each} salades en ${count} lignes égales. Combien de salades y a-t-il dans une ligne ?`,
    `${found}. Il y a ${each} salades dans une ligne.`,
  ],
  ({ count, each, found }) => [
    `${count * each} élèves forment ${count} équipes égales. Combien d'élèves y a-t-il dans une équipe ?`,
    `${found}. Il y a ${each} élèves dans une équipe.`,
  ],
];

interface Bought {
  readonly first: Good;
  readonly second: Good;
  readonly sum: number;
}
interface Good {
  readonly one: string;
  readonly price: number;
}
const payment = ({ first, second, sum }: Bought) => `${first.price} + ${second.price} = ${written(sum)}`;
const paid: readonly Tale<Bought>[] = [
  (bought) => [
    `Adjoua achète ${bought.first.one} à ${bought.first.price} F et ${bought.second.one} à ${bought.second.price} F. Combien doit-elle payer ?`,
    `${payment(bought)}. Elle doit payer ${written(bought.sum)} F.`,
  ],
  (bought) => [
    `Au marché, ${bought.first.one} coûte ${bought.first.price} F et ${bought.second.one} coûte ${bought.second.price} F. Yao prend les deux. Quelle somme donne-t-il ?`,
    `${payment(bought)}. Yao donne ${written(bought.sum)} F.`,
  ],
  (bought) => [
    `Une vendeuse vend ${bought.first.one} à ${bought.first.price} F, puis ${bought.second.one} à ${bought.second.price} F. Combien d'argent reçoit-elle ?`,
    `${payment(bought)}. La vendeuse reçoit ${written(bought.sum)} F.`,
  ],
  (bought) => [
    `Moussa a dépensé ${bought.first.price} F pour ${bought.first.one} et ${bought.second.price} F pour ${bought.second.one}. Combien a-t-il dépensé en tout ?`,
    `${payment(bought)}. Moussa a dépensé ${written(bought.sum)} F.`,
  ],
];

interface Change extends Good {
  readonly given: number;
}
const rest = ({ given, price }: Change) => `${written(given)} − ${price} = ${given - price}`;
const change: readonly Tale<Change>[] = [
  (bought) => [
    `Koffi achète ${bought.one} à ${bought.price} F. Il donne ${written(bought.given)} F. Combien lui rend-on ?`,
    `${rest(bought)}. On lui rend ${bought.given - bought.price} F.`,
  ],
  (bought) => [
    `Une cliente donne ${written(bought.given)} F à la vendeuse pour ${bought.one} à ${bought.price} F. Combien la vendeuse doit-elle rendre ?`,
    `${rest(bought)}. La vendeuse doit rendre ${bought.given - bought.price} F.`,
  ],
  (bought) => [
    `Rose a ${written(bought.given)} F dans sa poche. Elle achète ${bought.one} qui coûte ${bought.price} F. Combien d'argent lui reste-t-il ?`,
    `${rest(bought)}. Il lui reste ${bought.given - bought.price} F.`,
  ],
  (bought) => [
    `Paul a déjà ${bought.price} F. Il veut avoir ${written(bought.given)} F pour la fête. Combien d'argent lui manque-t-il ?`,
    `${rest(bought)}. Il lui manque ${bought.given - bought.price} F.`,
  ],
];

interface Steps {
  readonly first: number;
  readonly second: number;
  readonly whole: number;
}
const twoSteps = ({ first, second, whole }: Steps) =>
  [`${first} + ${second} = ${first + second}`, `${whole} − ${first + second} = ${whole - first - second}`] as const;
const inTwoSteps: readonly Tale<Steps>[] = [
  (numbers) => [
    `Awa a ${numbers.whole} F. Elle achète des mangues pour ${numbers.first} F et des tomates pour ${numbers.second} F. Combien dépense-t-elle ? Combien lui reste-t-il ?`,
    `${twoSteps(numbers)[0]}. Elle dépense ${numbers.first + numbers.second} F. ${twoSteps(numbers)[1]}. Il lui reste ${numbers.whole - numbers.first - numbers.second} F.`,
  ],
  (numbers) => [
    `Une vendeuse a ${numbers.whole} oranges. Elle en vend ${numbers.first} le matin et ${numbers.second} le soir. Combien d'oranges a-t-elle vendues ? Combien lui en reste-t-il ?`,
    `${twoSteps(numbers)[0]}. Elle a vendu ${numbers.first + numbers.second} oranges. ${twoSteps(numbers)[1]}. Il lui en reste ${numbers.whole - numbers.first - numbers.second}.`,
  ],
  (numbers) => [
    `L'école a ${numbers.whole} livres neufs. Le CP1 en reçoit ${numbers.first} et le CP2 ${numbers.second}. Combien de livres sont donnés ? Combien de livres reste-t-il ?`,
    `${twoSteps(numbers)[0]}. ${numbers.first + numbers.second} livres sont donnés. ${twoSteps(numbers)[1]}. Il reste ${numbers.whole - numbers.first - numbers.second} livres.`,
  ],
  (numbers) => [
    `Un maçon a ${numbers.whole} briques. Il en pose ${numbers.first} le matin et ${numbers.second} le soir. Combien de briques a-t-il posées ? Combien lui en reste-t-il ?`,
    `${twoSteps(numbers)[0]}. Il a posé ${numbers.first + numbers.second} briques. ${twoSteps(numbers)[1]}. Il lui en reste ${numbers.whole - numbers.first - numbers.second}.`,
  ],
];

const isLarge = ({ level }: Task) => level === 'CE2' || level.startsWith('CM');
const onlyIf =
  (passes: (task: Task) => boolean, make: Rule['make']): Rule['make'] =>
  (task) =>
    passes(task) ? make(task) : undefined;
const small = (tales: readonly Tale<Two>[]) => onlyIf((task) => !isLarge(task), told(tales, amounts));
const large = (tales: readonly Tale<Two>[]) => onlyIf(isLarge, told(tales, largeAmounts));

const choice = /choisir|la bonne opération|des nombres et des opérations|quatre opérations(?!.*décima)/i;
/** Small stories whose operation the pupil has to find; of each kind, the lessons that it belongs to. */
const stories: readonly (readonly [when: RegExp, make: (task: Task) => Draft | undefined])[] = [
  [/problème d'addition/i, small(added)],
  [/problème de soustraction/i, small(taken)],
  [choice, small(added)],
  [choice, small(taken)],
  [choice, large(addedMore)],
  [choice, large(takenMore)],
  [/problème de comparaison/i, told(compared, amounts)],
  [/monnaie jusqu|payer|problème d'achat/i, told(paid, twoGoods)],
  [/monnaie jusqu|rendre la monnaie|problème d'achat/i, told(change, goodWithChange)],
  [
    /problème de multiplication|la bonne opération|quatre opérations(?!.*décima)/i,
    onlyIf((task) => isLearnt('×', task), told(repeated, groups)),
  ],
  [
    /parts égales|partager une collection|problème de partage(?! inégal)|la bonne opération|quatre opérations(?!.*décima)/i,
    told(shared, equalShares),
  ],
  [/deux questions|étapes/i, told(inTwoSteps, steps, 3)],
];
export const problemRules: readonly Rule[] = stories.map(([when, make]) => ({ when, make }));

function amounts(task: Task): Two {
  const most = Math.min(numbersOf(task).highest, 90);
  const one = task.draw.number(Math.ceil(most / 5) + 1, Math.floor((most * 3) / 5));
  return [one, task.draw.number(2, Math.max(2, Math.min(one - 1, most - one)))];
}
function largeAmounts({ draw }: Task): Two {
  const one = draw.number(2400, 8900);
  return [one, draw.number(1100, one - 600)];
}

function groups(task: Task): Two {
  const { draw } = task;
  const most = Math.min(numbersOf(task).highest, 4000);
  return draw.until(
    () => [draw.number(3, most > 1000 ? 12 : 8), 5 * draw.number(2, 12)] as const,
    ([count, each]) => count * each <= most,
  );
}
function equalShares({ draw, level }: Task): Share {
  const isEasy = level.startsWith('CP') || level === 'CE1';
  const count = isEasy ? draw.number(2, 5) : draw.number(4, level === 'CE2' ? 9 : 12);
  const each = isEasy ? draw.number(2, 6) : draw.number(6, 30);
  return {
    ...{ count, each },
    found: level.startsWith('CP')
      ? `${Array.from({ length: count }, () => each).join(' + ')} = ${count * each}`
      : `${count * each} : ${count} = ${each}`,
  };
}

/** A thing that is sold, and a price that pupils can count with. */
function priced({ draw }: Task, most: number): Good {
  const [one, least, highest] = draw.one(goods.filter(([, cheapest]) => cheapest <= most));
  const step = highest < 25 || most < 100 ? 5 : 25;
  return { one, price: step * draw.number(Math.ceil(least / step), Math.floor(Math.min(highest, most) / step)) };
}
function twoGoods(task: Task): Bought {
  const most = Math.min(numbersOf(task).highest, 1000);
  const [first, second] = task.draw.until(
    () => [priced(task, most), priced(task, most)] as const,
    ([one, other]) => one.one !== other.one && one.price + other.price <= most,
  );
  return { first, second, sum: first.price + second.price };
}
function goodWithChange(task: Task): Change {
  const most = Math.min(numbersOf(task).highest, 1000);
  const good = priced(task, most - 5);
  return { ...good, given: [25, 50, 100, 200, 500, 1000].find((coin) => coin > good.price) ?? most };
}
function steps(task: Task): Steps {
  const [whole, unit] = numbersOf(task).highest >= 1000 ? [task.draw.number(12, 20) * 50, 25] : [100, 5];
  const first = unit * task.draw.number(Math.ceil(whole / unit / 5), Math.floor(whole / unit / 2));
  return { whole, first, second: unit * task.draw.number(1, Math.floor((whole - first) / unit / 2)) };
}
