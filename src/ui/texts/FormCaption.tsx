import css from './FormCaption.module.css';

/** `htmlFor`: the field that it names. */
export const FormCaption = ({ text, htmlFor }: { text: string; htmlFor?: string }) => (
  <label className={css.caption} htmlFor={htmlFor}>
    {text}
  </label>
);
