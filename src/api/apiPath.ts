/**
 * Writes the path of a request; every value put into it is encoded:
 *
 *     apiPath`/schools/${schoolId}/classes?device_id=${identity}`
 */
export function apiPath(texts: TemplateStringsArray, ...values: (string | number | boolean)[]): string {
  let path = texts[0]!;
  values.forEach((value, index) => {
    const text = String(value);
    if (path.includes('?')) path += new URLSearchParams({ v: text }).toString().slice(2);
    // An address swallows these segments even when they are encoded: the request would go to another route.
    else if (/^\.{0,2}$/.test(text)) throw new Error(`"${text}" cannot stand in ${texts.join('…')}`);
    else path += encodeURIComponent(text);
    path += texts[index + 1]!;
  });
  return path;
}

/** The path with those of the values that are there. */
export function withQuery(path: string, values: Readonly<Record<string, string | undefined>>): string {
  const given = Object.entries(values).filter((entry): entry is [string, string] => entry[1] !== undefined);
  return given.length > 0 ? `${path}?${new URLSearchParams(given).toString()}` : path;
}
