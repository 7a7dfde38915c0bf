import { Download, FileText } from 'lucide-react';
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
}

export function PdfWordButtons({ onPdf, onWord, busy, pdfLabel }: PdfWordButtonsProps) {
  const word = useTap(onWord);
  return (
    <div className={css.pair}>
      <BigButton
        icon={Download}
        label={pdfLabel}
        minHeight={56}
        onTap={onPdf}
        busy={busy}
        testId="bouton_generer_pdf"
      />
      <button
        type="button"
        className={css.word}
        disabled={busy || !onWord}
        onClick={word}
        data-testid="bouton_generer_word"
      >
        <AppIcon icon={FileText} size={22} />
        Word
      </button>
    </div>
  );
}
