import type { ComponentType } from 'react';

/** A destination: its screen is loaded when first opened. P: what it is given; R: what it answers. */
export interface Destination<P, R> {
  load(): Promise<ComponentType<P>>;
  /** Once it has come: the screen then opens without a loading page before it. */
  readonly loaded?: ComponentType<P> | undefined;
  /** Only a type: keeps R known to `open`. */
  readonly answer?: R;
}
export function destination<P extends object = object, R = void>(
  load: () => Promise<{ default: ComponentType<P> }>,
): Destination<P, R> {
  const to: { loaded?: ComponentType<P>; load: Destination<P, R>['load'] } = {
    load: async () => (to.loaded = (await load()).default),
  };
  return to;
}
