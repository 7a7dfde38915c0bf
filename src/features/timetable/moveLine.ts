import { parseClockMinutes } from './clockTexts';
import { isSection, type TimetableActivity, type TimetableLine } from './timetable';

const isActivity = (line: TimetableLine): line is TimetableActivity => !isSection(line);

/**
 * The same day with a line in another place: the hours and the breaks stay, the lessons change places. Where the day is not
 * in order, as after a line was added at its end, the line takes its hours along.
 */
export function withLineMoved(lines: readonly TimetableLine[], from: number, to: number): readonly TimetableLine[] {
  const line = lines[from]!;
  const others = lines.toSpliced(from, 1);
  const asTheyStand = others.toSpliced(to, 0, line);
  const activities = lines.filter(isActivity);
  if (isSection(line) || !isInOrder(activities)) return asTheyStand;
  const place = activities.indexOf(line);
  const wanted = others.slice(0, to).filter(isActivity).length;
  const target = wanted === place ? place + Math.sign(to - from) : wanted; // over a break: to the lesson behind it
  if (!activities[target]) return asTheyStand;
  const inOrder = activities.toSpliced(place, 1).toSpliced(target, 0, line);
  return lines.map((each) => {
    if (isSection(each)) return each;
    const { debut, fin, duree_min } = each;
    const next = inOrder[activities.indexOf(each)]!;
    return next === each ? each : { ...next, debut, fin, duree_min };
  });
}

function isInOrder(activities: readonly TimetableActivity[]): boolean {
  const starts = activities.map(({ debut }) => parseClockMinutes(debut) ?? NaN);
  return !starts.some((start, index) => start < starts[index - 1]!);
}
