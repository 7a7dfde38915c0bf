import { dequal } from 'dequal/lite';
import { joinChanges } from '../../../data/joinChanges';
import { isJsonMap, type JsonMap } from '../../../data/json';
import { followingLists } from './followedLists';
import { normalizeReportContent, type MonthlyReportContent } from './reportContent';

/** A report that two phones have changed since `before`: as it is `here`, and as it is `there` where nobody changed it here. */
export function joinedReports(
  before: MonthlyReportContent,
  here: MonthlyReportContent,
  there: MonthlyReportContent,
): MonthlyReportContent {
  const { listes } = there;
  // what only the lists have changed is nobody's change
  const [was, own] = listes ? [before, here].map((one) => followingLists(one, listes)) : [before, here];
  return normalizeReportContent(joined({ ...was }, { ...own }, { ...there }));
}

function joined(before: JsonMap, here: JsonMap, there: JsonMap): JsonMap {
  const { joined: known, disputed } = joinChanges({ before, here, there });
  return {
    ...known,
    ...Object.fromEntries(disputed.map((name) => [name, ofBoth(before[name], here[name], there[name])])),
  };
}

function ofBoth(before: unknown, here: unknown, there: unknown): unknown {
  if ([before, here, there].every(isJsonMap)) return joined(before as JsonMap, here as JsonMap, there as JsonMap);
  const lists = [before, here, there].map((list) => (Array.isArray(list) ? (list as JsonMap[]) : undefined));
  const [was, own, now] = lists;
  const isSameList = (one?: JsonMap[]) => dequal(one?.map(subjectOf), own?.map(subjectOf));
  if (!was || !own || !now || !isSameList(was) || !isSameList(now)) return here;
  return own.map((line, index) => joined(was[index]!, line, now[index]!));
}
/** What a line of a list is about: a level, a person, a class, a need. */
const subjectOf = ({ ref, niveau, nom, nature }: JsonMap) => [ref, niveau, nom, nature];
