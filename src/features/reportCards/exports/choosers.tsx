/*
 * Asks the teacher a question in a sheet and gives back the value of the line that was tapped.
 * Each question hands its title and lines to the one shared sheet, which the navigator shows; a
 * tap closes the route with the value, and this settles the promise that the caller awaits. The
 * answer may also be undefined, which the exports take as the teacher having left. They test for
 * it by truthiness, so a value such as 0 or an empty text must not be offered.
 */
import {
  ArrowDownAZ,
  FileSpreadsheet,
  FileText,
  FileType,
  GraduationCap,
  Grid2x2,
  ListOrdered,
  Medal,
  RectangleVertical,
  Columns2,
} from 'lucide';

import { compositionNamesForLevel } from '../../../core/evaluations';
import { useRoute, type Navigator } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import type { CardsPerSheet } from '../documentData';
import type { PupilOrder } from '../resultTexts';
import type { ResultsFormat, WantedResults } from './wantedResults';
import type { Icon } from '../../../ui/icons/AppIcon';

/**
 * All fields but `value` are spread onto the sheet's action, so a field added here must be a prop
 * that the action knows.
 */
interface Line<T> {
  readonly value: T;
  readonly icon: Icon;
  readonly label: string;
  readonly detail?: string;
  readonly testId?: string;
}
interface ChooserProps<T> {
  title: string;
  lines: readonly Line<T>[];
  testId?: string;
}
/**
 * Labels serve as React keys, so two lines of one sheet must not share a label.
 */
function Chooser<T>({ title, lines, testId }: ChooserProps<T>) {
  const { close } = useRoute();
  return (
    <Sheet title={title}>
      <div data-testid={testId}>
        {lines.map(({ value, ...line }) => (
          <SheetAction key={line.label} {...line} onTap={() => close(value)} />
        ))}
      </div>
    </Sheet>
  );
}
/**
 * The comma in `<T,>` is needed in a .tsx file, where a bare `<T>` would be read as the start of
 * an element.
 */
const choose = <T,>(navigator: Navigator, props: ChooserProps<T>): Promise<T | undefined> =>
  navigator.show<T>(<Chooser {...props} />);

/**
 * The values index the tables of builders and messages in the export of results, so Word has to
 * stay `DOCX` there whatever its label says.
 */
export const chooseExportFormat = (navigator: Navigator, title: string): Promise<ResultsFormat | undefined> =>
  choose<ResultsFormat>(navigator, {
    title,
    lines: [
      { value: 'PDF', icon: FileText, label: 'PDF', detail: 'Pour imprimer ou envoyer', testId: 'format_pdf' },
      { value: 'DOCX', icon: FileType, label: 'Word', testId: 'format_word' },
      {
        value: 'XLSX',
        icon: FileSpreadsheet,
        label: 'Excel',
        detail: 'Pour retravailler le tableau',
        testId: 'format_excel',
      },
    ],
  });

/**
 * The Excel request sends these values unchanged as `tri`, so their spelling is bound to the
 * backend as well as to the phone's own builders.
 */
export const chooseOrder = (navigator: Navigator): Promise<PupilOrder | undefined> =>
  choose<PupilOrder>(navigator, {
    title: 'Ordre des élèves',
    lines: [
      { value: 'alphabetique', icon: ArrowDownAZ, label: 'Ordre alphabétique', testId: 'ordre_alphabetique' },
      { value: 'rang', icon: ListOrdered, label: 'Classement par rang', testId: 'ordre_rang' },
    ],
  });

/**
 * The kinds of document that can be put in an order. A kind without `order` falls out, because a
 * type that shares no property with an all-optional one is not assignable to it.
 */
type ClassDocument = Extract<WantedResults, { order?: PupilOrder }>;

/**
 * One line for each composition of the level, then the year. The value still lacks its order,
 * which the caller adds after its next question.
 */
export const chooseClassDocument = (navigator: Navigator, level: string): Promise<ClassDocument | undefined> =>
  choose<ClassDocument>(navigator, {
    title: 'Quel document exporter ?',
    lines: [
      ...compositionNamesForLevel(level).map((evaluation) => ({
        value: { kind: 'evaluation', evaluation } as const,
        icon: Medal,
        label: `Résultats — ${evaluation}`,
        testId: `document_${evaluation}`,
      })),
      {
        value: { kind: 'synthese' },
        icon: GraduationCap,
        label: "Synthèse de fin d'année",
        detail: "Moyennes générales et rangs de l'année",
        testId: 'document_synthese_annuelle',
      },
    ],
  });

/**
 * The number goes on to the PDF builder and into the file's name: with 4, a class of five pupils
 * takes two pages, of four cards and one.
 */
export const chooseCardsPerSheet = (navigator: Navigator): Promise<CardsPerSheet | undefined> =>
  choose<CardsPerSheet>(navigator, {
    title: 'Bulletins par feuille A4',
    testId: 'choix_bulletins_par_feuille',
    lines: [
      {
        value: 1,
        icon: RectangleVertical,
        label: '1 bulletin par feuille',
        detail: 'Présentation habituelle, en grand.',
        testId: 'bulletins_par_feuille_1',
      },
      {
        value: 2,
        icon: Columns2,
        label: '2 bulletins par feuille',
        detail: 'Demi-feuille (A5) : bien lisible, deux fois moins de papier. Conseillé.',
        testId: 'bulletins_par_feuille_2',
      },
      {
        value: 4,
        icon: Grid2x2,
        label: '4 bulletins par feuille',
        detail: 'Quart de feuille : texte petit, lisible surtout avec peu de matières.',
        testId: 'bulletins_par_feuille_4',
      },
    ],
  });
