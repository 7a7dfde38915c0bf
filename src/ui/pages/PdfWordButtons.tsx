import { Download, FileText } from 'lucide';
import { BigButton } from '../BigButton';
import { AppIcon } from '../icons/AppIcon';
import { useTap, type Tap } from '../useTap';
import css from './PdfWordButtons.module.css';

export interface PdfWordButtonsProps {
  /** None: the buttons are disabled. */
  onPdf: Tap | undefined;
  onWord: Tap | undefined;
  busy?: boolean;
  pdfLabel: string;
  testIds?: readonly [pdf: string, word: string];
}

export function PdfWordButtons({ onPdf, onWord, busy, pdfLabel, testIds = usualIds }: PdfWordButtonsProps) {
  const word = useTap(onWord);
  return (
    <div className={css.pair}>
      <BigButton icon={Download} label={pdfLabel} minHeight={56} onTap={onPdf} busy={busy} testId={testIds[0]} />
      <button type="button" className={css.word} disabled={busy || !onWord} onClick={word} data-testid={testIds[1]}>
        <AppIcon icon={FileText} size={22} />
        Word
      </button>
    </div>
  );
}

const usualIds = ['bouton_generer_pdf', 'bouton_generer_word'] as const;
