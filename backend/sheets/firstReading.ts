import type { Method } from './method';

/** Reading where pupils learn their letters. */
export const firstReading: Method = {
  competence: 'Traiter une situation de communication en reconnaissant les sons, les lettres et les mots.',
  materials: 'Ardoises, craie, étiquettes de lettres, de syllabes et de mots, images',
  skills: [
    ['Écouter', 'Les sons et les mots de la leçon {leçon}'],
    ['Reconnaître', 'Ce qui est étudié parmi des lettres, des syllabes, des mots ou des images'],
    ['Lire', 'Des syllabes, des mots, puis une courte phrase'],
    ['Écrire', "Sur l'ardoise ce que l'on vient de lire"],
  ],
  situation:
    "Awa, une élève du {niveau}, reçoit un petit livre d'images. Elle veut le lire à son petit frère. Avec son maître et ses camarades, elle apprend à reconnaître ce qui est écrit.",
  reviews: [
    [
      'Révision',
      'Montre des étiquettes déjà étudiées et les fait lire rapidement.',
      'TI',
      "Lisent à tour de rôle, puis écrivent une étiquette dictée sur l'ardoise.",
    ],
    [
      'Révision',
      'Dicte trois syllabes ou mots déjà lus.',
      'TI',
      "Écrivent sur l'ardoise, montrent au signal et relisent.",
    ],
    [
      'Révision',
      'Dit des mots, avec ou sans un son déjà étudié.',
      'TC',
      'Frappent dans leurs mains quand ils entendent le son, puis le redisent.',
    ],
    [
      'Révision',
      'Montre au tableau ce qui a été lu, de plus en plus vite.',
      'TC',
      'Lisent ensemble, rang par rang, puis seuls.',
    ],
    [
      'Révision',
      'Efface une lettre dans un mot déjà lu.',
      'TI',
      "Écrivent la lettre sur l'ardoise, puis lisent le mot.",
    ],
    [
      'Révision',
      'Fait chercher un mot déjà lu parmi quatre mots écrits au tableau.',
      'TC',
      "Viennent montrer le mot et le lisent ; les camarades disent si c'est juste.",
    ],
    [
      'Révision',
      "Donne à chaque rang un son déjà étudié et demande un mot où on l'entend.",
      'TG',
      'Cherchent ensemble, puis disent leur mot à la classe.',
    ],
    [
      'Révision',
      "Fait tirer une étiquette d'un sac ou d'une boîte.",
      'TI',
      "Lisent l'étiquette, puis disent un mot qui commence de la même façon.",
    ],
    [
      'Révision',
      'Fait relire à deux les derniers mots de la leçon précédente.',
      'TG',
      'Lisent à tour de rôle en suivant du doigt ; le voisin aide.',
    ],
  ],
  discover: [
    [
      'Écoute et observation',
      "Présente une image ou un objet et dit lentement les mots de la leçon. Fait chercher ce que l'on entend ou ce que l'on voit.",
      'TC',
      'Écoutent, répètent et lèvent la main quand ils reconnaissent ce qui est demandé.',
    ],
    [
      'Découverte',
      'Écrit au tableau ce qui est étudié, le montre du doigt et le lit plusieurs fois.',
      'TC',
      'Suivent du regard de gauche à droite et répètent ensemble, par rangées, puis seuls.',
      'Les lettres, syllabes ou mots étudiés',
    ],
    [
      'Manipulation',
      'Distribue les étiquettes et demande de trier, de montrer ou de former des syllabes et des mots.',
      'TG',
      'Trient, assemblent et lisent leurs étiquettes.',
    ],
    [
      'Lecture',
      "Fait lire au tableau dans l'ordre, puis dans le désordre, et aide ceux qui hésitent.",
      'TI',
      'Lisent à haute voix en montrant du doigt.',
    ],
  ],
  practise: [
    [
      'Lecture au tableau',
      'Fait relire ce qui a été étudié et ajoute une syllabe ou un mot nouveau.',
      'TC',
      'Lisent ensemble, puis seuls.',
    ],
    [
      'Jeu de lecture',
      "Propose un jeu : retrouver le mot entendu, le mot caché ou l'intrus.",
      'TG',
      'Jouent en groupes et lisent leurs réponses.',
    ],
    [
      'Lecture dans le livre',
      'Fait ouvrir le livre à la page de la leçon et suit la lecture de chacun.',
      'TI',
      'Lisent en suivant du doigt ; le voisin écoute et aide.',
    ],
  ],
  evaluate: [
    'Vérification',
    'Fait lire trois étiquettes à quelques élèves et en dicte deux à toute la classe.',
    'TI',
    "Lisent, puis écrivent sur l'ardoise et corrigent.",
  ],
};
