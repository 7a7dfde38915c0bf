/*
 * Offers the same content as PDF and as Word, through two buttons that share one `busy` and one
 * `unavailable`. `BigButton` takes these as props; the Word button is a plain one, so its tap
 * handler is wrapped here by `useTap` and `useMissing`.
 */
import { Download, FileText } from 'lucide';
import { BigButton } from '../BigButton';
import { AppIcon } from '../icons/AppIcon';
import { useMissing } from '../useMissing';
import { useTap, type Tap } from '../useTap';
import css from './PdfWordButtons.module.css';

export interface PdfWordButtonsProps {
  /** None: the buttons are disabled. */
  onPdf: Tap | undefined;
  onWord: Tap | undefined;
  busy?: boolean;
  /** What is missing for both, said when one is tapped. */
  unavailable?: string | false;
  pdfLabel: string;
  /**
   * The order counts: the first goes to the PDF button, the second to the Word one.
   */
  testIds?: readonly [pdf: string, word: string];
}

export function PdfWordButtons(given: PdfWordButtonsProps) {
  const { onPdf, onWord, busy, unavailable, pdfLabel, testIds = usualIds } = given;
  // What is missing does not disable the button by itself: it only marks it, since a disabled
  // button gets no click and could not say why.
  const word = useMissing(unavailable, useTap(onWord));
  return (
    <div className={css.pair}>
      <BigButton
        icon={Download}
        label={pdfLabel}
        minHeight={56}
        {...{ onTap: onPdf, unavailable, busy }}
        testId={testIds[0]}
      />
      <button
        type="button"
        className={css.word}
        disabled={busy || !word}
        data-unavailable={Boolean(unavailable) || undefined}
        onClick={word}
        data-testid={testIds[1]}
      >
        <AppIcon icon={FileText} size={22} />
        Word
      </button>
    </div>
  );
}

const usualIds = ['bouton_generer_pdf', 'bouton_generer_word'] as const;
