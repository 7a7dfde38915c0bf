import css from './AccentBar.module.css';

/** Gold bars of the light theme; the dark one goes without. */
export const TitleAccentBar = ({ gap }: { gap: number }) => <span className={css.title} style={{ marginTop: gap }} />;
export const SideAccentBar = ({ height }: { height: number }) => <span className={css.side} style={{ height }} />;
