import { isKindergartenLevel, isPreparatoryLevel } from '../../core/levels';

/** One row of a month's distribution: a discipline, as the document names it. */
export interface DistributionSection {
  readonly key: string;
  /** One below the other in the document, on one line on the screen. */
  readonly lines: readonly string[];
}

const section = (key: string, ...lines: string[]): DistributionSection => ({ key, lines });
const graphism = section('graphisme', 'GRAPHISME');
const dictation = section('dictee', 'DICTÉE');
const handwriting = section('ecriture', 'ÉCRITURE');
const poetry = section('poesie', 'POÉSIE');

const elementary = [
  section('lecture', 'LECTURE'),
  section('exploitationdetexte1', 'EXPLOITATION', 'DE TEXTE 1'),
  section('exploitationdetexte2', 'EXPLOITATION', 'DE TEXTE 2'),
  section('expressionorale', 'EXPRESSION', 'ORALE'),
  section('expressionecrite', 'EXPRESSION', 'ÉCRITE'),
  section('mathematiques', 'MATHÉMATIQUE'),
  section('histoire', 'HISTOIRE'),
  section('geographie', 'GÉOGRAPHIE'),
  section('sciencesettechnologie', 'SCIENCES ET', 'TECHNOLOGIE'),
  section('edhc', 'EDHC'),
  section('eps', 'EPS'),
  section('aec', 'AEC'),
  handwriting,
  poetry,
];
const kindergarten = [
  section('francais', 'FRANÇAIS'),
  section('mathematiques', 'MATHÉMATIQUES'),
  section('aec', 'AEC'),
  section('aem', 'AEM'),
  section('edhc', 'EDHC'),
  section('eps', 'EPS'),
];
const laterInSchool = [
  'exploitationdetexte1',
  'exploitationdetexte2',
  'histoire',
  'geographie',
  'sciencesettechnologie',
];

/** In CP1 the strokes of the first eight weeks lead to dictations: a month across both has the two rows. */
const firstDictation = 9;

/** The rows of a level, in their order; `weeks` are those of the programme that the month works on. */
export function sectionsForLevel(level: string, weeks: readonly number[]): readonly DistributionSection[] {
  if (isKindergartenLevel(level)) return kindergarten;
  if (!isPreparatoryLevel(level))
    return level === 'CM1' || level === 'CM2' ? elementary.filter((row) => row !== handwriting) : elementary;
  const preparatory = elementary.filter(({ key }) => !laterInSchool.includes(key));
  if (level === 'CP2') return preparatory;
  return [
    ...preparatory.filter((row) => row !== poetry),
    ...(weeks.length === 0 || weeks.some((week) => week < firstDictation) ? [graphism] : []),
    ...(weeks.some((week) => week >= firstDictation) ? [dictation] : []),
    poetry,
  ];
}
