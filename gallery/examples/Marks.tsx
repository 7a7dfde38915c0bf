/*
 * Shows two ranked rows and a list of marks in one card. Each half includes a missing value,
 * written as a dash.
 */
import { SurfaceCard } from '../../src/ui/cards/SurfaceCard';
import { MarksList } from '../../src/ui/lists/MarksList';
import { RankedRow } from '../../src/ui/lists/RankedRow';

/**
 * The second row passes rank as undefined and has no handler. The total is typed by hand and
 * equals the single mark present.
 */
export default () => (
  <SurfaceCard>
    <ul>
      <RankedRow rank={1} name="KOUASSI Aya Grâce" detail="Très bien" value="17,25 / 20" onTap={() => {}} />
      <RankedRow rank={undefined} name="OUÉDRAOGO Souleymane Emmanuel" value="–" />
    </ul>
    <MarksList
      marks={[
        { subject: 'Mathématiques', mark: '38 / 50' },
        { subject: 'Dictée', mark: '–' },
      ]}
      total="38 / 50"
    />
  </SurfaceCard>
);
