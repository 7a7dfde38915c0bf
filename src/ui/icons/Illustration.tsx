import css from './Illustration.module.css';

/** `name`: a file of `public/illustrations`. Drawn in the light theme only; a missing one leaves no trace. */
export const Illustration = ({ name, height, align = 'center' }: { name: string; height: number; align?: string }) => (
  <img
    className={css.illustration}
    src={`/illustrations/${name}`}
    alt=""
    aria-hidden
    style={{ height, objectPosition: align }}
    onError={(event) => (event.currentTarget.hidden = true)}
  />
);
