import { tools, type Place } from '../../mainScreens';

export type MenuSection = 'planification' | 'outils';

const entry = (tool: Place, subtitle: string) => ({ ...tool, subtitle });

/** Lists of tools that the main menu opens as screens. */
export const menuSections = {
  planification: {
    title: 'Planification',
    entries: [
      entry(tools.calendar, 'Compositions, examens blancs et congés'),
      entry(tools.timetable, 'Grille officielle, modifiable'),
      entry(tools.distribution, 'Programme du mois en PDF ou Word'),
      entry(tools.programme, 'Programme officiel par niveau'),
      entry(tools.journal, 'Cahier journal de la semaine'),
    ],
  },
  outils: {
    title: 'Boîte à outils',
    entries: [
      entry(tools.dictionary, 'Définitions hors ligne'),
      entry(tools.conjugation, 'Verbes français, tous les temps'),
      entry(tools.calculator, 'Calculs rapides'),
      entry(tools.converter, 'Longueurs, masses, capacités…'),
      entry(tools.diagrams, 'Sciences, technologie et géographie'),
      entry(tools.subjects, 'Évaluations et compositions'),
      entry(tools.dictations, 'Textes du CP1 au CM2, modifiables'),
      entry(tools.poems, 'Poèmes du CM1, trois au choix par créneau'),
    ],
  },
} as const;
