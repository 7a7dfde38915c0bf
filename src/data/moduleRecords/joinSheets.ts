import { dequal } from 'dequal/lite';
import { isJsonMap, listIn, mapIn, type JsonMap } from '../json';

/** A lesson sheet that was corrected in two places, where these are different ones; nothing for any other record. */
export function joinSheets(
  { modifications: own, validee, ...here }: JsonMap,
  { modifications: others, validee: isValidThere, ...there }: JsonMap,
): JsonMap | undefined {
  if (!isJsonMap(here['contenu']) || !dequal(here, there)) return undefined;
  const { lignes_supprimees: ownDeleted, ...corrections } = mapIn(own);
  const { lignes_supprimees: othersDeleted, ...theirs } = mapIn(others);
  const modifications = united(corrections, theirs);
  if (!modifications) return undefined;
  const deleted = new Set([...listIn(ownDeleted), ...listIn(othersDeleted)].map(Number));
  const joined = {
    ...modifications,
    ...(deleted.size > 0 && { lignes_supprimees: [...deleted].toSorted((one, other) => one - other) }),
  };
  // no PDF shows the corrections of both
  const valid = (dequal(joined, mapIn(own)) && validee) || (dequal(joined, mapIn(others)) && isValidThere);
  return { ...here, modifications: joined, ...(validee !== undefined && { validee: valid === true }) };
}

/** Nothing where both say something else of one thing. */
function united(one: JsonMap, other: JsonMap): JsonMap | undefined {
  const both: JsonMap = { ...one };
  for (const [key, value] of Object.entries(other)) {
    const own = Object.hasOwn(one, key) ? one[key] : value;
    const joined = dequal(own, value) ? value : isJsonMap(own) && isJsonMap(value) ? united(own, value) : undefined;
    if (joined === undefined) return undefined;
    both[key] = joined;
  }
  return both;
}
