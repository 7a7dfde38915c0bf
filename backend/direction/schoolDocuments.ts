import { formatFullDate } from '../../src/core/days';
import { dayOf } from '../../src/core/clock';
import { uncountedTexts } from '../../src/core/headcount';
import { formatWholePercent } from '../../src/core/numbers';
import type { DocumentSection } from '../../src/features/kindergarten/documents/tableDocument';
import { formatDecimalComma } from '../../src/features/reportCards/resultTexts';
import type { Establishment } from '../data/direction';
import type { Work } from '../http/route';
import { attachedClasses, coverageText, headcount, teacherText, type AttachedClass } from './attachedClasses';
import { comparedClass, periodFigures } from './classFigures';
import { dashboard } from './dashboard';
import { periodLabel } from './periods';
import type { SchoolDocument } from './tableFile';

export const schoolDocumentNames = ['effectifs', 'recapitulatif', 'statistiques', 'rapport'] as const;
type Name = (typeof schoolDocumentNames)[number];

const titles: Readonly<Record<Name, string>> = {
  effectifs: "Rapport d'effectifs",
  recapitulatif: 'Tableau récapitulatif des classes',
  statistiques: 'Statistiques scolaires',
  rapport: "Rapport consolidé de l'établissement",
};

/** One of the documents about a whole school in one period. Figures hidden on the phone are hidden here. */
export function schoolDocument(work: Work, school: Establishment, name: Name, type: string): SchoolDocument {
  const classes = attachedClasses(work, school).filter(({ reason }) => !reason);
  const whole = dashboard(work, school, type);
  const sections: Readonly<Record<Name, () => readonly DocumentSection[]>> = {
    effectifs: () => [levelsSection(whole), headcountSection(classes)],
    recapitulatif: () => [resultsSection(classes, type)],
    statistiques: () => [successSection(whole), bySexSection(classes, type)],
    rapport: () => [
      coverageSection(whole),
      levelsSection(whole),
      headcountSection(classes),
      successSection(whole),
      resultsSection(classes, type),
      bySexSection(classes, type),
    ],
  };
  const made = formatFullDate(dayOf(work.now()));
  const subtitle = [
    ...[periodLabel(type), `document du ${made}`, ...coverageText(classes.length, school.classes_declarees)],
    ...(name === 'recapitulatif' ? [] : uncountedTexts(whole.effectifs)),
  ].join(' · ');
  return { title: titles[name], subtitle, sections: sections[name]() };
}

type Whole = ReturnType<typeof dashboard>;
type Cell = string | number | null | undefined;
type Column = readonly [title: string, share: number];
const section = (name: string, columns: readonly Column[], rows: readonly (readonly Cell[])[]): DocumentSection => ({
  name,
  columns: columns.map(([title, share]) => ({ title, share })),
  rows: rows.map((cells) => cells.map((cell) => String(cell ?? '–'))),
});

const teacherOf = ({ attachment }: AttachedClass) => teacherText(attachment) || 'Nom non partagé';
const counts: readonly Column[] = [
  ['Garçons', 1],
  ['Filles', 1],
  ['Total', 1],
  ['Redoublants', 1.2],
];
const cellsOf = ({ garcons, filles, effectif, redoublants }: ReturnType<typeof headcount>) => [
  ...[garcons, filles, effectif, redoublants],
];

const levelsSection = ({ par_niveau, effectifs, nb_classes_disponibles }: Whole) =>
  section(
    'Effectifs par niveau',
    [['Niveau', 2], ['Classes', 1], ...counts],
    [
      ...par_niveau.map((level) => [level.niveau, level.classes, ...cellsOf(level)]),
      ['TOTAL', nb_classes_disponibles, ...cellsOf(effectifs)],
    ],
  );

const headcountSection = (classes: readonly AttachedClass[]) =>
  section(
    'Effectifs par classe',
    [['Classe', 1.5], ['Enseignant(e)', 3], ...counts],
    classes.map((one) => [one.record!.nom, teacherOf(one), ...cellsOf(headcount(one.pupils))]),
  );

const resultsSection = (classes: readonly AttachedClass[], type: string) =>
  section(
    'Résultats par classe',
    [
      ...([
        ['Classe', 1.5],
        ['Enseignant(e)', 3],
        ['Effectif', 1],
        ['Classés', 1],
      ] as const),
      ...([
        ['Moyenne', 1.2],
        ['Sur', 0.7],
        ['Plus forte', 1.2],
        ['Plus faible', 1.2],
        ['Réussite', 1.2],
      ] as const),
    ],
    classes.map((one) => {
      const figures = periodFigures(one, type);
      const { moyenne, base, plus_forte, plus_faible, taux_reussite } = figures ?? {};
      return [
        ...[one.record!.nom, teacherOf(one), one.pupils.length, figures?.avec_moyenne ?? 0],
        ...[formatDecimalComma(moyenne, '–'), base],
        ...[
          formatDecimalComma(plus_forte, '–'),
          formatDecimalComma(plus_faible, '–'),
          formatWholePercent(taux_reussite),
        ],
      ];
    }),
  );

const successSection = ({ periode, resultats_consolides }: Whole) =>
  section(
    'Réussite par niveau',
    [
      ['Niveau', 2],
      ['Élèves classés', 1.5],
      ['Réussite', 1.5],
    ],
    [
      ...(periode?.par_niveau ?? []).map((level) => [
        ...[level.niveau, level.effectif_avec_moyenne, formatWholePercent(level.taux_reussite)],
      ]),
      [
        'ENSEMBLE',
        (periode ?? resultats_consolides).effectif_avec_moyenne,
        formatWholePercent((periode ?? resultats_consolides).taux_reussite),
      ],
    ],
  );

const bySexSection = (classes: readonly AttachedClass[], type: string) =>
  section(
    'Réussite des filles et des garçons',
    [
      ['Classe', 2],
      ['Filles', 1],
      ['Garçons', 1],
      ['Ensemble', 1],
    ],
    classes.map((one) => {
      const compared = comparedClass(one, type);
      const { filles, garcons } = ('par_sexe' in compared && compared.par_sexe) || {};
      const together = 'statistiques' in compared ? compared.statistiques : undefined;
      const rates = [filles, garcons, together].map((part) => formatWholePercent(part?.taux_reussite));
      return [compared.classe, ...rates];
    }),
  );

const coverageSection = ({ couverture, nb_enseignants, nb_classes_sans_accord }: Whole) =>
  section(
    'Établissement',
    [
      ['Information', 3],
      ['Nombre', 1],
    ],
    [
      ['Classes déclarées', couverture.classes_declarees],
      ['Classes rattachées', couverture.classes_rattachees],
      ['Enseignants', nb_enseignants],
      ['Classes sans partage nominatif', nb_classes_sans_accord],
    ],
  );
