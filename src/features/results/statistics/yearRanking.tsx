/*
 * Opens a sheet that lists a class's pupils with their rank and average of the year. The
 * statistics hold figures by pupil id only, so the names come from the class's stored record and
 * the two are joined on `student_id` when the rows are drawn.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { sortPupilsByName } from '../../../data/pupilOrder';
import type { PupilRecord } from '../../../data/records';
import { RankedRow } from '../../../ui/lists/RankedRow';
import { Sheet } from '../../../ui/Sheet';
import type { ClassStatistics } from '../../marks';
import { namesakeTexts, pupilFullName } from '../../pupils';
import { formatDecimalComma, sortedByRank } from '../../reportCards';
import { classHub } from '../../schools';

/**
 * Only the two maps that are read, so a caller needn't have whole statistics.
 */
type Ranked = Pick<ClassStatistics, 'classement' | 'resultats_par_eleve'>;

/** Shows the rank and the average of each pupil over the year. */
export async function showYearRanking(app: App, { classId }: ActiveClass, statistics: Ranked): Promise<void> {
  const { entries } = await app.service(classHub).classes();
  // A class that isn't among the entries gives an empty list, and the sheet opens without rows.
  const pupils = entries.find(({ record }) => record.classroom_id === classId)?.record.eleves ?? [];
  const namesakes = namesakeTexts(pupils, app.platform.clock.today());
  await app.navigator.show(<YearRanking {...{ statistics, pupils, namesakes }} />);
}

interface YearRankingProps {
  statistics: Ranked;
  pupils: readonly PupilRecord[];
  namesakes: ReadonlyMap<string, string>;
}
/**
 * Pupils are put in name order before they are sorted by rank. One without an entry in the maps
 * goes in with an undefined rank, and '–' is handed over for the average.
 */
const YearRanking = ({ statistics, pupils, namesakes }: YearRankingProps) => (
  <Sheet title="Classement de l'année">
    <ul aria-label="Élèves">
      {sortedByRank(sortPupilsByName(pupils), ({ student_id }) => statistics.classement[student_id]?.rang).map(
        (pupil) => (
          <RankedRow
            key={pupil.student_id}
            rank={statistics.classement[pupil.student_id]?.rang}
            name={pupilFullName(pupil)}
            detail={namesakes.get(pupil.student_id)}
            value={formatDecimalComma(statistics.resultats_par_eleve[pupil.student_id]?.mga.valeur, '–')}
          />
        ),
      )}
    </ul>
  </Sheet>
);
