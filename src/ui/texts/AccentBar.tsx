import css from './AccentBar.module.css';

/** A gold bar of the light theme; the dark one goes without. */
export const SideAccentBar = ({ height }: { height: number }) => <span className={css.side} style={{ height }} />;
