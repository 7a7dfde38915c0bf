import css from './FormCaption.module.css';

/** Above a field, which bears the same text as its `name`. */
export const FormCaption = ({ text }: { text: string }) => <span className={css.caption}>{text}</span>;
