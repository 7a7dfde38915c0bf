/*
 * Puts the whole sheet together from top to bottom: header, skills, situation, procedure and
 * answer key. SheetPage publishes the draft, the pictures and the touch handlers in a context,
 * from which the blocks below read them instead of receiving props. Only the selected line and the
 * wrapper around lines go straight to ProcedureTable. The situation and the answer key disappear,
 * title included, when they have nothing to show.
 */
import { useMemo, type ReactNode } from 'react';
import { mapsIn } from '../../../data/json';
import { cellText } from '../model/cellText';
import { answerKey, evaluationInstructions, evaluationOf } from '../model/evaluation';
import { sheetTitle } from '../model/header';
import { isModelB } from '../model/sheet';
import type { ImageRecord } from '../pictures/captions';
import { CellText } from './CellText';
import { HeaderBoxes } from './HeaderBoxes';
import { SituationPictures } from './Pictures';
import { ProcedureTable } from './ProcedureTable';
import css from './SheetPage.module.css';
import { SheetPageContext, useSheetPage, useStructure, type SheetPageSetup } from './pageContext';
import { SkillsTable } from './SkillsTable';

export interface SheetPageProps extends SheetPageSetup {
  selected?: number | undefined;
  aroundRow?: ((place: number, row: ReactNode) => ReactNode) | undefined;
}

/** A lesson sheet as it will be printed. Its size is that of `--cm`, one centimetre on the screen. */
export function SheetPage(props: SheetPageProps) {
  const { draft, pictures, picturesShown, sizeOf, onCell, onPicture, selected, aroundRow } = props;
  const { sheet } = draft;
  // The memo keeps the context value identical when only `selected` or `aroundRow` changes; a new
  // object each time would redraw every reader of the context.
  const setup = useMemo(
    () => ({ draft, pictures, picturesShown, sizeOf, onCell, onPicture }),
    [draft, pictures, picturesShown, sizeOf, onCell, onPicture],
  );
  return (
    <SheetPageContext value={setup}>
      <article className={css.page} data-theme="light">
        <h2 className={css.sheetTitle}>{sheetTitle(sheet)}</h2>
        <HeaderBoxes />
        <Title>{isModelB(sheet) ? 'CONTENUS' : 'TABLEAU DES HABILETÉS ET CONTENUS'}</Title>
        <SkillsTable />
        <Situation />
        <Title>DÉROULEMENT</Title>
        <ProcedureTable selected={selected} around={aroundRow} />
        <AnswerKeyBlock />
      </article>
    </SheetPageContext>
  );
}

const Title = ({ children }: { children: ReactNode }) => <h3 className={css.title}>{children}</h3>;

function Situation() {
  const { draft } = useSheetPage();
  // The situation cells and their pictures are gathered along the current order of lines, so this
  // block has to follow moves, additions and deletions as well.
  useStructure(draft);
  const { sheet, model } = draft;
  const evaluation = evaluationOf(sheet);
  const cells = model.order.flatMap((_, place) => draft.cellAt(place, 'situation') ?? []);
  // A cell whose generated text has been emptied still counts, and so can be touched again to
  // refill it. One that was blank from the start shows only once text has been put in.
  const told = cells.filter((cell) => draft.initialText(cell).trim() || draft.text(cell)?.trim());
  const all = model.order.flatMap((_, place) => mapsIn(model.rowAt(place)['images_situation']));
  // A copied line brings its picture of the situation along.
  const images: ImageRecord[] = [...new Map(all.map((image) => [JSON.stringify(image), image])).values()];
  if (told.length === 0 && images.length === 0 && !evaluation) return null;
  // An evaluation has its own fixed title. Otherwise the sheet's title is used in capitals, and
  // `||` rather than `??` makes a blank one fall back to the default.
  const title = evaluation
    ? "ÉNONCÉ DE LA SITUATION D'ÉVALUATION"
    : cellText(sheet['titre_situation']).trim().toUpperCase() || "SITUATION D'APPRENTISSAGE";
  return (
    <>
      <Title>{title}</Title>
      {told.map((cell) => (
        <CellText key={cell} cell={cell} />
      ))}
      <SituationPictures images={images} />
      {evaluation && evaluationInstructions(evaluation).map((line) => <Paragraph key={line}>{line}</Paragraph>)}
    </>
  );
}

const Paragraph = ({ children }: { children: ReactNode }) => <p className={css.paragraph}>{children}</p>;

function AnswerKeyBlock() {
  // The key comes from the sheet as generated, not from corrected cells, so no subscription is
  // needed here.
  const key = answerKey(useSheetPage().draft.sheet);
  if (!key) return null;
  return (
    <>
      <Title>{key.title}</Title>
      {key.lines.map((line, index) => (
        <Paragraph key={index}>{line}</Paragraph>
      ))}
    </>
  );
}
