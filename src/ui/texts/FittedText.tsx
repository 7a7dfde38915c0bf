import { useLayoutEffect, useRef, type ReactNode } from 'react';
import css from './FittedText.module.css';

/** In the middle, each line of the text by itself. */
export const FittedLines = ({ text }: { text: string }) =>
  text.split('\n').map((line) => (
    <FittedText key={line} align="center">
      {line}
    </FittedText>
  ));

/** One line, drawn smaller where it doesn't fit. */
export function FittedText({ children, align = 'start' }: { children: ReactNode; align?: 'start' | 'center' | 'end' }) {
  const box = useRef<HTMLSpanElement>(null);
  const line = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    // The observer tells both widths after layout and before painting, for all texts of a screen at once.
    const widths = new Map<Element, number>();
    const observer = new ResizeObserver((changes) => {
      for (const { target, borderBoxSize } of changes) widths.set(target, borderBoxSize[0]!.inlineSize);
      const scale = widths.get(box.current!)! / widths.get(line.current!)!;
      line.current!.style.scale = scale < 1 ? String(scale) : '';
    });
    observer.observe(box.current!);
    observer.observe(line.current!);
    return () => observer.disconnect();
  }, []);
  return (
    <span ref={box} className={css.box} data-align={align}>
      <span ref={line} className={css.line}>
        {children}
      </span>
    </span>
  );
}
