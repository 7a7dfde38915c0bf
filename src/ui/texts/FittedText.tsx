import { createContext, use, useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import css from './FittedText.module.css';

/** In the middle, each line of the text by itself. */
export const FittedLines = ({ text }: { text: string }) =>
  text.split('\n').map((line) => (
    <FittedText key={line} align="center">
      {line}
    </FittedText>
  ));

/** The room that each text has, and what it takes. */
type Texts = Map<HTMLElement, { readonly room: number; readonly width: number; readonly centred: boolean }>;
const Together = createContext<Texts | undefined>(undefined);

/** Around the labels of one bar: where one of them doesn't fit, all are drawn as small. */
export const FittedTogether = ({ children }: { children: ReactNode }) => (
  <Together value={useState((): Texts => new Map())[0]}>{children}</Together>
);

interface FittedTextProps {
  children: ReactNode;
  align?: 'start' | 'center' | 'end';
  /** Told how much smaller it is drawn. */
  onScale?: (scale: number) => void;
}

/** One line, drawn smaller where it doesn't fit. */
export function FittedText({ children, align = 'start', onScale }: FittedTextProps) {
  const box = useRef<HTMLSpanElement>(null);
  const line = useRef<HTMLSpanElement>(null);
  const [alone] = useState((): Texts => new Map());
  const texts = use(Together) ?? alone;
  const centred = align === 'center';
  const tell = useEffectEvent((scale: number) => onScale?.(scale));
  useLayoutEffect(() => {
    // The observer tells both widths after layout and before painting, for all texts of a screen at once.
    const widths = new Map<Element, number>();
    const text = line.current!;
    const observer = new ResizeObserver((changes) => {
      for (const { target, borderBoxSize } of changes) widths.set(target, borderBoxSize[0]!.inlineSize);
      texts.set(text, { room: widths.get(box.current!)!, width: widths.get(text)!, centred });
      tell(fit(texts));
    });
    observer.observe(box.current!);
    observer.observe(text);
    return () => {
      observer.disconnect();
      texts.delete(text);
    };
  }, [texts, centred]);
  return (
    <span ref={box} className={css.box} data-align={align}>
      <span ref={line} className={css.line}>
        {children}
      </span>
    </span>
  );
}

function fit(texts: Texts): number {
  const scale = Math.min(1, ...[...texts.values()].map(({ room, width }) => room / width));
  for (const [{ style }, { room, width, centred }] of texts) {
    style.scale = scale < 1 ? String(scale) : '';
    // It shrinks towards its left end, which lies in the room's where the text is too long.
    const shift = centred ? (room - width * scale) / 2 - Math.max(0, (room - width) / 2) : 0;
    style.translate = shift > 0 ? `${shift}px` : '';
  }
  return scale;
}
