/*
 * Renders `text` as a second-level heading under its own `heading` class.
 */
import css from './SectionHeading.module.css';

export const SectionHeading = ({ text }: { text: string }) => <h2 className={css.heading}>{text}</h2>;
