import { sumOf } from '../../src/core/numbers';
import type { Draft, Rule, Task } from './exercise';
import { told, type Tale } from './filled';
import { written } from './numbers';

type Two = readonly [number, number];

/** Who pays which price: what is gained comes later. */
const boughtAndSold: readonly Tale<Two>[] = [
  ([count, each]) => [
    `Une boutiquière achète ${count} savons à ${written(each)} F l'un et les revend à ${written(each + 50)} F l'un. Quel est le prix d'achat des ${count} savons ?`,
    `${written(each)} × ${count} = ${written(each * count)}. Le prix d'achat est de ${written(each * count)} F.`,
  ],
  ([count, each]) => [
    `Un planteur vend un sac de cacao à un acheteur ${written(each * 100)} F. L'acheteur le revend ${written(each * 100 + 1000 * count)} F. Pour l'acheteur, quel est le prix d'achat ? Quel est le prix de vente ?`,
    `Le prix d'achat est de ${written(each * 100)} F, le prix de vente de ${written(each * 100 + 1000 * count)} F.`,
  ],
  ([count, each]) => [
    `Awa achète des cahiers à ${written(each)} F l'un et les revend à ${written(each + 100)} F l'un. Elle en vend ${count}. Quel est le prix de vente des ${count} cahiers ?`,
    `${written(each + 100)} × ${count} = ${written((each + 100) * count)}. Le prix de vente est de ${written((each + 100) * count)} F.`,
  ],
  ([count, each]) => [
    `Le prix d'achat de ${count} assiettes est de ${written(each * 2 * count)} F. Quel est le prix d'achat d'une assiette ?`,
    `${written(each * 2 * count)} : ${count} = ${written(each * 2)}. Le prix d'achat d'une assiette est de ${written(each * 2)} F.`,
  ],
];
/** What was paid, and what is gained or lost. */
const gained: readonly Tale<Two>[] = [
  ([bought, gain]) => [
    `Une commerçante achète un sac de riz à ${written(bought)} F. Elle le revend à ${written(bought + gain)} F. Quel est son bénéfice ?`,
    `${written(bought + gain)} − ${written(bought)} = ${written(gain)}. Son bénéfice est de ${written(gain)} F.`,
  ],
  ([bought, gain]) => [
    `Un éleveur a acheté un cabri à ${written(bought)} F. Il veut gagner ${written(gain)} F en le revendant. À quel prix doit-il le vendre ?`,
    `${written(bought)} + ${written(gain)} = ${written(bought + gain)}. Il doit le vendre ${written(bought + gain)} F.`,
  ],
  ([bought, gain]) => [
    `Un boutiquier vend un ventilateur à ${written(bought + gain)} F et gagne ${written(gain)} F. Combien l'avait-il payé ?`,
    `${written(bought + gain)} − ${written(gain)} = ${written(bought)}. Il l'avait payé ${written(bought)} F.`,
  ],
  ([bought, gain]) => [
    `Un menuisier achète des planches et des clous pour ${written(bought)} F. Il en fait un banc, qu'il vend ${written(bought + gain)} F. Combien gagne-t-il ?`,
    `${written(bought + gain)} − ${written(bought)} = ${written(gain)}. Il gagne ${written(gain)} F.`,
  ],
];
const lost: readonly Tale<Two>[] = [
  ([bought, loss]) => [
    `Un vendeur achète un panier de tomates à ${written(bought)} F. Les tomates s'abîment : il les revend à ${written(bought - loss)} F. Quelle est sa perte ?`,
    `${written(bought)} − ${written(bought - loss)} = ${written(loss)}. Sa perte est de ${written(loss)} F.`,
  ],
  ([bought, loss]) => [
    `Une marchande a payé ses oignons ${written(bought)} F. Elle les revend en perdant ${written(loss)} F. À quel prix les revend-elle ?`,
    `${written(bought)} − ${written(loss)} = ${written(bought - loss)}. Elle les revend ${written(bought - loss)} F.`,
  ],
  ([bought, loss]) => [
    `Moussa vend son vieux vélo ${written(bought - loss)} F. Il perd ${written(loss)} F. Combien avait-il payé ce vélo ?`,
    `${written(bought - loss)} + ${written(loss)} = ${written(bought)}. Il avait payé ce vélo ${written(bought)} F.`,
  ],
  ([bought, loss]) => [
    `Un pêcheur dépense ${written(bought)} F de carburant. Il ne vend que ${written(bought - loss)} F de poisson. Gagne-t-il ou perd-il de l'argent, et combien ?`,
    `${written(bought)} − ${written(bought - loss)} = ${written(loss)}. Il perd ${written(loss)} F.`,
  ],
];
const costs: readonly Tale<Two>[] = [
  ([bought, carried]) => [
    `Une commerçante achète des ignames à ${written(bought)} F. Elle paie ${written(carried)} F de transport. Quel est le prix de revient ?`,
    `${written(bought)} + ${written(carried)} = ${written(bought + carried)}. Le prix de revient est de ${written(bought + carried)} F.`,
  ],
  ([bought, carried]) => [
    `Le prix de revient d'un lot de chaises est de ${written(bought + carried)} F. Les frais de transport sont de ${written(carried)} F. Quel est le prix d'achat ?`,
    `${written(bought + carried)} − ${written(carried)} = ${written(bought)}. Le prix d'achat est de ${written(bought)} F.`,
  ],
  ([bought, carried]) => [
    `Une couturière achète du tissu pour ${written(bought)} F, puis du fil et des boutons pour ${written(carried)} F. Combien ses robes lui coûtent-elles en tout ?`,
    `${written(bought)} + ${written(carried)} = ${written(bought + carried)}. Ses robes lui coûtent ${written(bought + carried)} F.`,
  ],
  ([bought, carried]) => [
    `Un boutiquier achète des marmites à ${written(bought)} F. Le prix de revient est de ${written(bought + carried)} F. À combien s'élèvent les frais ?`,
    `${written(bought + carried)} − ${written(bought)} = ${written(carried)}. Les frais s'élèvent à ${written(carried)} F.`,
  ],
  ([bought, carried]) => [
    `Un planteur achète de l'engrais à ${written(bought)} F. Il paie ${written(carried)} F au chauffeur et 1\u00A0000 F au gardien du dépôt. Quel est le prix de revient ?`,
    `${written(bought)} + ${written(carried)} + ${written(1000)} = ${written(bought + carried + 1000)}. Le prix de revient est de ${written(bought + carried + 1000)} F.`,
  ],
];

interface Wholesale {
  readonly count: number;
  readonly price: number;
  readonly carried: number;
  readonly sale: number;
}
const cost = ({ count, price: each, carried }: Wholesale) => count * each + carried;
const costFound = (lot: Wholesale) =>
  `${written(lot.price)} × ${lot.count} = ${written(lot.price * lot.count)} ; ${written(lot.price * lot.count)} + ${written(lot.carried)} = ${written(cost(lot))}`;
const wholesale: readonly Tale<Wholesale>[] = [
  (lot) => [
    `Une commerçante achète ${lot.count} assiettes à ${written(lot.price)} F l'une et paie ${written(lot.carried)} F de transport. Elle revend chaque assiette ${written(lot.sale)} F. Quel est son bénéfice ?`,
    `${costFound(lot)} ; ${written(lot.sale)} × ${lot.count} = ${written(lot.sale * lot.count)} ; ${written(lot.sale * lot.count)} − ${written(cost(lot))} = ${written(lot.sale * lot.count - cost(lot))}. Son bénéfice est de ${written(lot.sale * lot.count - cost(lot))} F.`,
  ],
  (lot) => [
    `Une école commande ${lot.count} livres à ${written(lot.price)} F l'un. Les frais d'envoi sont de ${written(lot.carried)} F. À combien revient un livre, frais compris ?`,
    `${costFound(lot)} ; ${written(cost(lot))} : ${lot.count} = ${written(cost(lot) / lot.count)}. Un livre revient à ${written(cost(lot) / lot.count)} F.`,
  ],
  (lot) => [
    `Un boutiquier achète ${lot.count} bols à ${written(lot.price)} F et paie ${written(lot.carried)} F de frais. Il veut gagner ${written(lot.count * 50)} F en tout. À quel prix doit-il vendre chaque bol ?`,
    `${costFound(lot)} ; ${written(cost(lot))} + ${written(lot.count * 50)} = ${written(cost(lot) + lot.count * 50)} ; ${written(cost(lot) + lot.count * 50)} : ${lot.count} = ${written(cost(lot) / lot.count + 50)}. Il doit vendre chaque bol ${written(cost(lot) / lot.count + 50)} F.`,
  ],
];

/** The smaller share, and how much larger the other one is; `per` makes kilos or centimetres of francs. */
const shares = ([less, more]: Two, per = 1) => {
  const [small, difference] = [less / per, more / per];
  const whole = 2 * small + difference;
  return {
    ...{ small, difference, whole, great: small + difference },
    found: `${written(whole)} − ${written(difference)} = ${written(2 * small)} ; ${written(2 * small)} : 2 = ${written(small)} ; ${written(small)} + ${written(difference)} = ${written(small + difference)}`,
  };
};
const unequal: readonly Tale<Two>[] = [
  (numbers) => {
    const { small, difference, whole, great, found } = shares(numbers);
    return [
      `Fatou et Ali se partagent ${written(whole)} F. Fatou reçoit ${written(difference)} F de plus qu'Ali. Quelle est la part de chacun ?`,
      `${found}. Ali reçoit ${written(small)} F et Fatou ${written(great)} F.`,
    ];
  },
  (numbers) => {
    const { small, difference, whole, great, found } = shares(numbers, 100);
    return [
      `Deux sacs pèsent ensemble ${written(whole)} kg. Le sac de maïs pèse ${written(difference)} kg de plus que le sac de mil. Combien chaque sac pèse-t-il ?`,
      `${found}. Le sac de mil pèse ${written(small)} kg et le sac de maïs ${written(great)} kg.`,
    ];
  },
  (numbers) => {
    const { small, difference, whole, great, found } = shares(numbers, 100);
    return [
      `On coupe une corde de ${written(whole)} m en deux morceaux. L'un mesure ${written(difference)} m de moins que l'autre. Quelle est la longueur de chaque morceau ?`,
      `${found}. Les morceaux mesurent ${written(small)} m et ${written(great)} m.`,
    ];
  },
  (numbers) => {
    const { small, difference, whole, great, found } = shares(numbers, 10);
    return [
      `Une école a ${written(whole)} élèves. Il y a ${written(difference)} filles de plus que de garçons. Combien y a-t-il de filles et de garçons ?`,
      `${found}. Il y a ${written(great)} filles et ${written(small)} garçons.`,
    ];
  },
  (numbers) => {
    const { small, difference, whole, great, found } = shares(numbers);
    return [
      `Deux ouvriers gagnent ensemble ${written(whole)} F. Le premier a travaillé plus longtemps : il gagne ${written(difference)} F de plus. Combien chacun gagne-t-il ?`,
      `${found}. Le premier gagne ${written(great)} F et le second ${written(small)} F.`,
    ];
  },
];

interface Month {
  readonly spent: readonly [food: number, rent: number, school: number];
  readonly sum: number;
  readonly left: number;
}
const added = ({ spent, sum }: Month) => `${spent.map(written).join(' + ')} = ${written(sum)}`;
const remaining = (month: Month) =>
  `${added(month)} ; ${written(month.sum + month.left)} − ${written(month.sum)} = ${written(month.left)}`;
const budget: readonly Tale<Month>[] = [
  (month) => [
    `Une famille dispose de ${written(month.sum + month.left)} F pour le mois. Elle dépense ${written(month.spent[0])} F pour la nourriture, ${written(month.spent[1])} F pour le loyer et ${written(month.spent[2])} F pour l'école. Combien lui reste-t-il ?`,
    `${remaining(month)}. Il lui reste ${written(month.left)} F.`,
  ],
  (month) => [
    `Chaque mois, M. Séka dépense ${written(month.spent[0])} F pour la nourriture, ${written(month.spent[1])} F pour le loyer et ${written(month.spent[2])} F pour le transport. Il veut aussi épargner ${written(month.left)} F. Combien doit-il gagner ?`,
    `${[...month.spent, month.left].map(written).join(' + ')} = ${written(month.sum + month.left)}. Il doit gagner ${written(month.sum + month.left)} F.`,
  ],
  (month) => [
    `Les parents d'élèves ont réuni ${written(month.sum + month.left)} F pour la fête. Le repas coûte ${written(month.spent[0])} F, les bâches ${written(month.spent[1])} F et la musique ${written(month.spent[2])} F. Ont-ils assez d'argent ? Combien reste-t-il ?`,
    `${remaining(month)}. Ils ont assez d'argent : il reste ${written(month.left)} F.`,
  ],
  (month) => [
    `Mme Koné gagne ${written(month.sum)} F par mois. Elle paie ${written(month.spent[1])} F de loyer et garde ${written(month.spent[0])} F pour la nourriture. Combien lui reste-t-il pour tout le reste ?`,
    `${written(month.spent[1])} + ${written(month.spent[0])} = ${written(month.spent[0] + month.spent[1])} ; ${written(month.sum)} − ${written(month.spent[0] + month.spent[1])} = ${written(month.spent[2])}. Il lui reste ${written(month.spent[2])} F.`,
  ],
  (month) => [
    `Une famille met ${written(month.left)} F de côté chaque mois. Combien aura-t-elle épargné au bout d'un an ?`,
    `${written(month.left)} × 12 = ${written(month.left * 12)}. Elle aura épargné ${written(month.left * 12)} F.`,
  ],
];

interface Rate {
  readonly rate: number;
  readonly price: number;
  readonly part: number;
}
const partOf = ({ rate, price, part }: Rate) => `${written(price)} × ${rate} : 100 = ${written(part)}`;
const percentages: readonly Tale<Rate>[] = [
  (sale) => [
    `Un sac coûte ${written(sale.price)} F. Le vendeur fait une remise de ${sale.rate} %. Combien faut-il payer ?`,
    `${partOf(sale)} ; ${written(sale.price)} − ${written(sale.part)} = ${written(sale.price - sale.part)}. Il faut payer ${written(sale.price - sale.part)} F.`,
  ],
  (sale) => [
    `Le prix d'un billet de car était de ${written(sale.price)} F. Il augmente de ${sale.rate} %. Quel est le nouveau prix ?`,
    `${partOf(sale)} ; ${written(sale.price)} + ${written(sale.part)} = ${written(sale.price + sale.part)}. Le nouveau prix est de ${written(sale.price + sale.part)} F.`,
  ],
  (sale) => [
    `Une école compte ${written(sale.price / 10)} élèves. ${sale.rate} % viennent à vélo. Combien d'élèves viennent à vélo ?`,
    `${written(sale.price / 10)} × ${sale.rate} : 100 = ${written(sale.part / 10)}. ${written(sale.part / 10)} élèves viennent à vélo.`,
  ],
  (sale) => [
    `Un champ a donné ${written(sale.price)} kg de maïs. Les insectes en ont abîmé ${sale.rate} %. Combien de kilos sont perdus ?`,
    `${partOf(sale)}. ${written(sale.part)} kg sont perdus.`,
  ],
];

/** A bill: what each thing costs together, then all of them. */
function bill({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const bought = draw
    .some(
      [
        ['cahiers', 150, 400],
        ['savons', 200, 500],
        ['pains', 100, 250],
        ['stylos', 100, 200],
        ['boîtes de tomate', 250, 600],
      ] as const,
      3,
    )
    .map(([name, least, most]) => ({ name, count: draw.number(2, 9), price: 25 * draw.number(least / 25, most / 25) }));
  const whole = bought.reduce((sum, { count, price }) => sum + count * price, 0);
  const rows = (shown: (price: number) => string) => [
    ['Achat', 'Nombre', "Prix d'un seul", 'Prix à payer'],
    ...bought.map(({ name, count, price }) => [name, String(count), `${price} F`, shown(count * price)]),
    ['Total', '–', '–', shown(whole)],
  ];
  return {
    consigne: 'Complète la facture.',
    sujet: [['table', rows(() => '')]],
    corrige: [['table', rows((price) => `${written(price)} F`)]],
  };
}

const price = ({ draw }: Task): Two => [500 * draw.number(20, 50), 250 * draw.number(2, 12)];
export const commerceRules: readonly Rule[] = [
  {
    when: /achat et le prix de vente/i,
    make: told(boughtAndSold, ({ draw }): Two => [draw.number(4, 9), 50 * draw.number(3, 9)]),
  },
  {
    when: /bénéfice|commerce/i,
    make: (task) => (task.level === 'CM2' ? undefined : told(gained, price)(task)),
  },
  {
    when: /achats groupés|bénéfice et la perte sur/i,
    make: told(
      wholesale,
      ({ draw }): Wholesale => {
        const [count, each] = [10 * draw.number(2, 6), 25 * draw.number(8, 24)];
        return { count, price: each, carried: count * 25, sale: each + 25 * draw.number(3, 8) };
      },
      4,
    ),
  },
  { when: /la perte/i, make: told(lost, ({ draw }): Two => [500 * draw.number(6, 30), 250 * draw.number(1, 6)]) },
  { when: /les frais/i, make: told(costs, ({ draw }): Two => [1000 * draw.number(8, 40), 250 * draw.number(2, 10)]) },
  {
    when: /partage inégal/i,
    make: told(unequal, ({ draw }): Two => [500 * draw.number(2, 12), 500 * draw.number(1, 6)], 4),
  },
  { when: /budget|épargne/i, make: told(budget, month, 3) },
  {
    when: /pourcentage/i,
    make: told(percentages, ({ draw }) => {
      const [rate, whole] = [draw.one([5, 10, 20, 25]), 1000 * draw.number(2, 20)];
      return { rate, price: whole, part: (whole * rate) / 100 };
    }),
  },
  { when: /avec un tableau|achats groupés|budget/i, make: bill },
];

function month({ draw }: Task): Month {
  const spent = [5000 * draw.number(8, 14), 5000 * draw.number(4, 8), 1000 * draw.number(5, 12)] as const;
  return { spent, sum: sumOf(spent), left: 5000 * draw.number(2, 6) };
}
