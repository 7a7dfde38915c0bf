import type { ComponentType } from 'react';

/** A destination: its screen is loaded when first opened. P: what it is given; R: what it answers. */
export interface Destination<P, R> {
  load(): Promise<ComponentType<P>>;
  /** Only a type: keeps R known to `open`. */
  readonly answer?: R;
}
export const destination = <P extends object = object, R = void>(
  load: () => Promise<{ default: ComponentType<P> }>,
): Destination<P, R> => ({ load: async () => (await load()).default });
