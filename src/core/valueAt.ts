/** What an object has under a text that came from outside: `constructor` and `toString` are in every object. */
export const valueAt = <Value>(object: { readonly [key: string]: Value }, key: string): Value | undefined =>
  Object.hasOwn(object, key) ? object[key] : undefined;

/** Its names (`toString`) are none for what comes from outside and is named by itself. */
export const everyObject: object = Object.prototype;
