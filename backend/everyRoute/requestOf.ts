import * as v from 'valibot';
import type { Route } from '../http/route';

/** What stands under a name in a request: nothing where any value will do, `leftOut` where none is wanted. */
export type Given = (name: string) => unknown;
export const leftOut = Symbol('left out');

/** Requests of a route, as its shape takes them: one for each of the forms that a part may have. */
export function* requestsOf(route: Route, given: Given, text = 'fiche') {
  const forms = { text, wanted: 0, known: 1 };
  for (; forms.wanted < forms.known; forms.wanted++) yield requestOf(route, given, forms);
}
interface Forms {
  /** Wherever any text will do. */
  readonly text: string;
  readonly wanted: number;
  known: number;
}

function requestOf({ method, path, query, body }: Route, given: Given, forms: Forms) {
  const params = path.replaceAll(/:(\w+)/g, (_, name: string) => encodeURIComponent(String(given(name))));
  const asked = valueOf(query, '', given, forms) as Record<string, string>;
  return {
    method,
    path: `${params}?${new URLSearchParams(asked)}`,
    ...(method === 'POST' && { body: valueOf(body, '', given, forms) }),
  };
}

type Schema = v.GenericSchema & {
  readonly pipe?: readonly Schema[];
  readonly entries?: Readonly<Record<string, Schema>>;
  readonly item?: Schema;
  readonly items?: readonly Schema[];
  readonly value?: Schema;
  readonly wrapped?: Schema;
  readonly options?: readonly unknown[];
  readonly literal?: unknown;
};

function valueOf(schema: Schema, name: string, given: Given, forms: Forms): unknown {
  const known = name ? given(name) : undefined;
  if (known !== undefined) return known;
  const { type, entries, item, items, value, wrapped, options, literal } = shapeOf(schema);
  const inside = (one: Schema, key: string) => valueOf(one, key, given, forms);
  switch (type) {
    case 'strict_object':
    case 'loose_object':
      return Object.fromEntries(
        Object.entries(entries!).flatMap(([key, one]) => {
          const found = inside(one, key);
          return found === leftOut ? [] : [[key, found]];
        }),
      );
    case 'array':
      return [inside(item!, '0')];
    case 'tuple':
      return items!.map((one, place) => inside(one, String(place)));
    case 'record':
      return Object.fromEntries([[forms.text, inside(value!, '')]]);
    case 'union':
    case 'variant':
      forms.known = Math.max(forms.known, options!.length);
      return valueOf(options![forms.wanted % options!.length] as Schema, name, given, forms);
    case 'optional':
    case 'nullable':
    case 'nullish':
      return valueOf(wrapped!, name, given, forms);
    case 'literal':
      return literal;
    case 'picklist':
      if (options!.length > 2) return options![0]; // formats, levels: they change little
      forms.known = Math.max(forms.known, options!.length);
      return options![forms.wanted % options!.length];
    default:
      return [forms.text, ...samples].find((sample) => v.is(schema, sample));
  }
}

/** Of several shapes that a value goes through, the first one that says something. */
function shapeOf(schema: Schema): Schema {
  const [first, ...others] = schema.pipe ?? [];
  if (!first) return schema;
  const shapes = [first, ...others.filter(({ kind }) => kind === 'schema')].map((one) =>
    one === schema ? one : shapeOf(one),
  );
  return shapes.find(({ type }) => type !== 'unknown') ?? first;
}

const samples = [
  ...['2026-2027', '2026-10-05', '2026-10', '3', '0102030405', 'awa@exemple.ci', 'AAAA'],
  ...['2026-10-05T08:00:00.000Z', '0b9f1b5e-52a3-4c59-9d0e-0c7f5f7d3a11', `OP-${'a'.repeat(24)}`],
  ...[`SCH-${'a'.repeat(32)}`, `CLS-${'a'.repeat(32)}`, `STU-${'a'.repeat(32)}`],
  ...[3, true, null, {}],
];
