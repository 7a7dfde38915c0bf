import { strToU8, zipSync } from 'fflate';

/**
 * The bytes of an Office file, from the texts of its parts by name, in order. They are compressed, because teachers pay
 * for each kilobyte that they send; the same parts give the same bytes.
 */
export function zipParts(parts: Readonly<Record<string, string>>): Uint8Array<ArrayBuffer> {
  const files = Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)]));
  return zipSync(files, { mtime: new Date(1980, 0, 1) });
}

const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
export type RelationshipType = 'officeDocument' | 'styles' | 'worksheet';

/** Where the parts that belong to another one lie, numbered rId1, rId2… in order. */
export const relationships = (targets: readonly (readonly [RelationshipType, string])[]): string =>
  `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${targets
    .map(([type, target], index) => `<Relationship Id="rId${index + 1}" Type="${office}/${type}" Target="${target}"/>`)
    .join('')}</Relationships>`;

const mainTypes = {
  xml: 'application/xml',
  rels: 'application/vnd.openxmlformats-package.relationships+xml',
};

/** The type of every part; `kind` is what follows "officedocument." in the type's name. */
export const contentTypes = (
  defaults: readonly (keyof typeof mainTypes)[],
  overrides: readonly { readonly part: string; readonly kind: string }[],
): string =>
  `<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">${defaults
    .map((extension) => `<Default Extension="${extension}" ContentType="${mainTypes[extension]}"/>`)
    .join('')}${overrides
    .map(
      ({ part, kind }) =>
        `<Override PartName="/${part}" ContentType="application/vnd.openxmlformats-officedocument.${kind}+xml"/>`,
    )
    .join('')}</Types>`;
