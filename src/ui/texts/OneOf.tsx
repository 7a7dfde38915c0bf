import css from './OneOf.module.css';

/** One of several texts, in the room of the longest: what stands below stays under the finger, whatever is ticked. */
export const OneOf = ({ texts, shown }: { texts: readonly string[]; shown: number }) => (
  <span className={css.oneOf}>
    {texts.map((text, index) => (
      <span key={text} aria-hidden={index !== shown}>
        {text}
      </span>
    ))}
  </span>
);
