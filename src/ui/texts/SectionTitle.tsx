/*
 * Renders `text` as a second-level heading under its own `title` class.
 */
import css from './SectionTitle.module.css';

export const SectionTitle = ({ text }: { text: string }) => <h2 className={css.title}>{text}</h2>;
