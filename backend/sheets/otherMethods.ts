import type { Method } from './method';

const inquiry = {
  reviews: [
    [
      'Révision / Pré-requis',
      'Pose deux ou trois questions sur la leçon précédente.',
      'TI',
      "Répondent sur l'ardoise et justifient.",
    ],
    [
      'Révision / Pré-requis',
      'Lit quatre phrases sur la leçon précédente, dont deux fausses.',
      'TC',
      "Lèvent le pouce si c'est vrai, croisent les bras si c'est faux, puis corrigent.",
    ],
    [
      'Révision / Pré-requis',
      'Montre un objet, un dessin ou un mot de la leçon précédente.',
      'TC',
      "Disent ce qu'ils en ont retenu ; les camarades complètent.",
    ],
  ],
  practise: [
    [
      'Rappel',
      "Fait redire l'essentiel de {leçon} à partir du résumé.",
      'TC',
      "Redisent ce qu'ils ont retenu et posent leurs questions.",
    ],
    [
      'Approfondissement',
      'Donne à chaque groupe un document, un dessin ou une question nouvelle.',
      'TG',
      'Cherchent, préparent une réponse et la présentent à la classe.',
      "Ce que l'on ajoute au résumé",
    ],
  ],
  evaluate: [
    'Évaluation',
    'Pose par écrit des questions sur {leçon}.',
    'TI',
    'Répondent dans le cahier, puis corrigent avec la classe.',
  ],
} as const satisfies Partial<Method>;

/** All disciplines but French. */
export const otherMethods: Readonly<Record<string, Method>> = {
  Mathematiques: {
    competence: 'Traiter une situation en utilisant les nombres, les opérations, les figures ou les mesures.',
    materials: 'Ardoises, craie, bâtonnets ou capsules, règle',
    skills: [
      ['Identifier', 'Les éléments de la notion : {leçon}'],
      ['Connaître', 'La règle ou la technique et les mots qui la disent'],
      ['Appliquer', 'La technique dans des exercices'],
      ['Traiter', 'Une situation de la vie courante qui fait appel à la notion'],
    ],
    situation:
      "La coopérative de l'école fait ses comptes et prépare la vente de ses récoltes. Les élèves du {niveau} veulent aider, mais ils rencontrent une difficulté. Avec leur maître, ils étudient la notion qui leur permettra de la résoudre.",
    reviews: [
      [
        'Calcul mental / Pré-requis',
        'Pose cinq calculs ou questions courtes liés à la leçon, au signal (procédé La Martinière).',
        'TI',
        "Cherchent de tête, écrivent sur l'ardoise et montrent au signal.",
      ],
      [
        'Calcul mental / Pré-requis',
        'Dit ou écrit quatre réponses liées à la leçon, dont deux fausses.',
        'TC',
        "Lèvent le pouce si c'est vrai, croisent les bras si c'est faux, puis corrigent.",
      ],
      [
        'Calcul mental / Pré-requis',
        'Laisse deux minutes aux élèves pour préparer à deux une question courte liée à la leçon.',
        'TG',
        'Posent leur question à leurs voisins, qui répondent et expliquent.',
      ],
      [
        'Calcul mental / Pré-requis',
        'Pose à chaque rang une question liée à la leçon ; une bonne réponse vaut un point.',
        'TG',
        'Se concertent dans leur rang et donnent une seule réponse.',
      ],
      [
        'Calcul mental / Pré-requis',
        'Fait au tableau un exercice de la leçon précédente et y glisse une erreur.',
        'TG',
        "Cherchent l'erreur à deux, la corrigent et disent d'où elle vient.",
      ],
    ],
    discover: [
      [
        'Recherche',
        'Présente un problème concret sur {leçon}, fait reformuler la question et distribue le matériel.',
        'TG',
        'Manipulent, dessinent ou calculent pour trouver une solution.',
      ],
      [
        'Mise en commun',
        'Fait présenter les solutions des groupes et fait comparer les démarches, sans juger trop vite.',
        'TC',
        'Expliquent leur démarche, écoutent celles des autres et discutent.',
      ],
      [
        'Synthèse',
        'Dégage avec la classe la règle ou la technique et la montre sur un exemple au tableau.',
        'TC',
        "Formulent la règle et refont l'exemple pas à pas.",
        'La règle ou la technique, et un exemple résolu',
      ],
      [
        'Application',
        'Donne deux exercices simples et aide ceux qui hésitent.',
        'TI',
        "Résolvent sur l'ardoise, comparent et corrigent.",
      ],
    ],
    practise: [
      [
        'Rappel',
        'Fait redire la règle ou la technique de {leçon} et refaire un exemple au tableau.',
        'TC',
        'Expliquent chaque étape à voix haute.',
      ],
      [
        'Entraînement',
        'Donne des exercices de plus en plus difficiles et regroupe les élèves qui se trompent.',
        'TI/TG',
        'Travaillent seuls, puis vérifient par deux.',
        'La correction des exercices',
      ],
      [
        'Problème',
        "Propose un problème de la vie courante et fait chercher les données, la question et l'opération.",
        'TG',
        'Résolvent en groupes et rédigent la réponse par une phrase.',
      ],
    ],
    evaluate: [
      'Évaluation',
      'Donne des exercices sur {leçon}, à faire seul.',
      'TI',
      'Travaillent dans le cahier, puis corrigent au tableau.',
    ],
  },
  Histoire: {
    ...inquiry,
    competence: "Traiter une situation relative à l'histoire de son milieu, de son pays et du monde.",
    materials: 'Frise du temps, images, récit, manuel',
    skills: [
      ['Identifier', 'Les personnages, les lieux et les moments : {leçon}'],
      ['Situer', 'Les faits sur la frise du temps'],
      ['Expliquer', 'Les causes et les conséquences avec des mots simples'],
    ],
    situation:
      "Un grand-père raconte aux élèves du {niveau} comment on vivait autrefois. Curieux d'en savoir plus, ils interrogent des documents avec leur maître.",
    discover: [
      [
        'Observation des documents',
        'Présente une image ou lit un court récit sur {leçon}. Demande : « Qui ? Où ? Quand ? »',
        'TC',
        "Observent, écoutent et relèvent ce qu'ils reconnaissent.",
      ],
      [
        'Analyse',
        'Donne à chaque groupe une question : les causes, les faits ou les conséquences.',
        'TG',
        'Cherchent dans les documents et présentent leur réponse.',
      ],
      [
        'Synthèse',
        'Fait placer les faits sur la frise et construit le résumé avec la classe.',
        'TC',
        'Placent les repères, proposent des phrases et copient le résumé.',
        'Le résumé et les dates à retenir',
      ],
    ],
  },
  Geographie: {
    ...inquiry,
    competence: "Traiter une situation relative à l'organisation de l'espace proche, du pays et du monde.",
    materials: 'Carte, plan ou croquis, globe si possible, manuel',
    skills: [
      ['Identifier', "Les éléments de l'espace étudié : {leçon}"],
      ['Situer', 'Ces éléments sur un plan ou une carte'],
      ['Expliquer', 'Ce que les hommes en font et comment ils y vivent'],
    ],
    situation:
      "Les élèves du {niveau} préparent une sortie et veulent savoir ce qu'ils verront en chemin. Ils observent des cartes et des images avec leur maître.",
    discover: [
      [
        'Observation',
        'Fait observer le milieu, une image ou une carte sur {leçon} et fait décrire.',
        'TC',
        "Décrivent ce qu'ils voient et nomment les éléments.",
      ],
      [
        'Localisation',
        'Fait retrouver ces éléments sur la carte ou le plan, avec la légende.',
        'TG',
        'Montrent, situent et complètent un croquis.',
      ],
      [
        'Synthèse',
        'Demande pourquoi il en est ainsi, puis construit le résumé.',
        'TC',
        'Expliquent, proposent des phrases et copient.',
        'Le résumé et le croquis légendé',
      ],
    ],
  },
  Sciences_Technologie: {
    ...inquiry,
    competence: 'Traiter une situation relative aux êtres vivants, à la matière ou aux objets techniques.',
    materials: "Objets ou êtres vivants du milieu, matériel d'expérience simple, schéma",
    skills: [
      ['Identifier', 'Les éléments étudiés : {leçon}'],
      ['Expliquer', 'Leur rôle ou leur fonctionnement'],
      ['Réaliser', 'Une observation, une expérience ou un schéma'],
      ['Appliquer', "Ce que l'on sait pour sa santé, sa sécurité ou son milieu"],
    ],
    situation:
      "Dans la cour, des élèves du {niveau} remarquent quelque chose qu'ils ne savent pas expliquer. Chacun a son idée. Pour savoir qui a raison, ils décident d'observer et d'expérimenter.",
    discover: [
      [
        'Hypothèses',
        'Pose une question sur {leçon} et note toutes les idées au tableau.',
        'TI/TC',
        "Disent ou dessinent ce qu'ils pensent.",
      ],
      [
        'Observation ou expérience',
        'Distribue le matériel, rappelle les règles de sécurité et guide le travail.',
        'TG',
        "Observent, manipulent et notent ce qu'ils constatent.",
      ],
      [
        'Confrontation',
        'Fait comparer les résultats avec les idées du début.',
        'TC',
        'Disent quelles idées sont vérifiées et lesquelles ne le sont pas.',
      ],
      [
        'Synthèse',
        'Construit le résumé et le schéma avec la classe.',
        'TC',
        'Complètent le schéma et copient le résumé.',
        'Le schéma légendé et le résumé',
      ],
    ],
  },
  EDHC: {
    ...inquiry,
    competence: 'Traiter une situation relative aux droits, aux devoirs, à la santé et à la vie en commun.',
    materials: 'Images, affiche des règles de la classe',
    skills: [
      ['Identifier', 'Les bons et les mauvais comportements : {leçon}'],
      ['Expliquer', 'Pourquoi il faut agir ainsi'],
      ['Pratiquer', "Le bon comportement à l'école et à la maison"],
    ],
    situation:
      "À la récréation, une dispute éclate entre deux élèves du {niveau}. Leurs camarades veulent que chacun se sente bien à l'école. Avec le maître, ils cherchent comment se conduire.",
    discover: [
      [
        "Étude d'un cas",
        'Raconte un petit cas de la vie courante sur {leçon} et demande ce que chacun en pense.',
        'TC',
        'Écoutent, donnent leur avis et respectent celui des autres.',
      ],
      [
        'Recherche du bon comportement',
        "Fait chercher en groupes ce qu'il faut faire et ce qu'il faut éviter.",
        'TG',
        'Discutent, classent les comportements et les justifient.',
      ],
      [
        'Engagement',
        'Fait formuler la règle à retenir et jouer la scène avec le bon comportement.',
        'TC',
        "Disent la règle, jouent la scène et s'engagent à la suivre.",
        'La règle à retenir',
      ],
    ],
  },
  EPS: {
    competence: "Traiter une situation de jeu ou d'effort en maîtrisant son corps et en respectant les règles.",
    materials: 'Terrain dégagé, sifflet, plots ou pierres, ballon',
    skills: [
      ['Connaître', 'Les gestes et les règles : {leçon}'],
      ['Exécuter', 'Les mouvements avec équilibre et coordination'],
      ['Respecter', "Les consignes de sécurité, les camarades et l'arbitre"],
    ],
    situation:
      "Les élèves du {niveau} participeront bientôt à une rencontre sportive entre classes. Pour y prendre plaisir sans se blesser, ils s'entraînent avec leur maître.",
    reviews: [
      [
        'Prise en main et échauffement',
        "Contrôle les tenues, rappelle les règles de sécurité et conduit l'échauffement : marche, course lente, articulations.",
        'TC',
        "Se rangent, puis s'échauffent des pieds à la tête.",
      ],
      [
        'Prise en main et échauffement',
        "Contrôle les tenues, rappelle les règles de sécurité et conduit l'échauffement par un jeu : courir, s'arrêter au sifflet, changer de sens.",
        'TC',
        'Se rangent, jouent au signal, puis étirent bras et jambes.',
      ],
      [
        'Prise en main et échauffement',
        "Contrôle les tenues, rappelle les règles de sécurité et conduit l'échauffement par deux : marcher, trottiner, faire les gestes de son camarade.",
        'TG',
        'Se rangent, puis suivent leur camarade et changent de rôle au signal.',
      ],
    ],
    discover: [
      [
        'Démonstration',
        'Montre le geste de {leçon} ou le fait montrer, puis explique les points importants.',
        'TC',
        'Observent et reproduisent lentement.',
      ],
      [
        'Exercices',
        'Organise des ateliers par petits groupes et corrige les gestes.',
        'TG',
        'Répètent le geste à chaque atelier, puis changent au signal.',
      ],
      [
        'Jeu',
        'Propose un jeu qui fait employer le geste, avec deux ou trois règles.',
        'TG',
        'Jouent en équipes et respectent les règles.',
      ],
    ],
    practise: [
      [
        'Ateliers',
        'Reprend {leçon} avec une difficulté de plus : distance, vitesse ou adversaire.',
        'TG',
        "S'exercent et s'encouragent.",
      ],
      [
        'Rencontre',
        'Organise de courtes rencontres entre équipes.',
        'TG',
        'Jouent, arbitrent et comptent à tour de rôle.',
      ],
    ],
    evaluate: [
      'Retour au calme et bilan',
      'Fait marcher et respirer, puis demande ce qui a été réussi.',
      'TC',
      'Se détendent, disent leurs progrès et vont se laver les mains.',
    ],
  },
  AEC: {
    competence: "Traiter une situation d'expression en dessinant, en fabriquant, en chantant ou en jouant.",
    materials: 'Feuilles, crayons de couleur, matériaux de récupération ou instrument simple',
    skills: [
      ['Identifier', 'Les couleurs, les formes, les sons ou les gestes : {leçon}'],
      ['Réaliser', 'Une production personnelle ou collective'],
      ['Apprécier', 'Son travail et celui des autres avec respect'],
    ],
    situation:
      "La classe du {niveau} veut décorer et animer la fête de l'école. Les élèves cherchent des idées et apprennent une technique nouvelle.",
    reviews: [
      [
        'Révision',
        'Fait montrer ou reprendre la production de la séance précédente.',
        'TC',
        'Présentent leur travail et nomment la technique.',
      ],
      [
        'Révision',
        'Montre une production réussie et en fait retrouver les étapes.',
        'TC',
        "Redisent les étapes et les gestes dans l'ordre.",
      ],
      [
        'Révision',
        'Fait reprendre par un rang un geste ou un chant de la séance précédente.',
        'TG',
        'Montrent à la classe ; les autres rangs disent ce qui est réussi.',
      ],
    ],
    discover: [
      [
        'Observation',
        'Présente un modèle ou fait écouter un exemple de {leçon} et fait dire comment il est fait.',
        'TC',
        'Observent ou écoutent, puis décrivent.',
      ],
      [
        'Démonstration',
        'Montre la technique étape par étape.',
        'TC',
        'Suivent et essaient chaque étape.',
        'Les étapes de la réalisation',
      ],
      [
        'Réalisation',
        'Distribue le matériel, encourage et aide sans faire à la place.',
        'TI/TG',
        'Réalisent leur production.',
      ],
    ],
    practise: [
      [
        'Reprise',
        'Fait rappeler la technique de {leçon} et propose un détail nouveau.',
        'TC',
        'Redisent les étapes et choisissent leur idée.',
      ],
      [
        'Réalisation',
        'Accompagne le travail et veille au partage du matériel.',
        'TI/TG',
        'Terminent et soignent leur production.',
      ],
    ],
    evaluate: [
      'Présentation',
      'Expose les productions ou fait jouer les groupes ; fait dire ce qui est réussi.',
      'TC',
      'Présentent, regardent, écoutent et donnent leur avis avec respect.',
    ],
  },
};
