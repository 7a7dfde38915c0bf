/** What an object has under a text that came from outside: `constructor` and `toString` are in every object. */
export const valueAt = <Table extends object>(table: Table, key: string): Table[keyof Table] | undefined =>
  Object.hasOwn(table, key) ? (table as Readonly<Record<string, Table[keyof Table]>>)[key] : undefined;

/** Its names (`toString`) are none for what comes from outside and is named by itself. */
export const everyObject: object = Object.prototype;
