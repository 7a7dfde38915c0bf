/*
 * Shows a short list that can be reordered and a list of 500 pupils inside a pull-to-refresh area
 * of fixed height. The new order is kept in local state, while the refresh merely waits 1.5
 * seconds and changes no data.
 */
import { useState } from 'react';
import { SurfaceCard } from '../../src/ui/cards/SurfaceCard';
import { PullToRefresh } from '../../src/ui/lists/PullToRefresh';
import { ReorderableList } from '../../src/ui/lists/ReorderableList';
import { WindowedList } from '../../src/ui/lists/WindowedList';

/**
 * The number makes each name distinct, which matters because the list uses the name itself as its
 * key.
 */
const pupils = Array.from({ length: 500 }, (_, index) => `Élève ${index + 1}`);

export default function Examples() {
  // Each line is also its own key, so two identical lines would clash.
  const [lines, setLines] = useState(['Lecture', 'Mathématiques', 'Récréation', 'Dictée']);
  // Here to is the position after removal. Moving 0 to 2 first leaves Mathématiques, Récréation,
  // Dictée, then puts Lecture back between Récréation and Dictée.
  const move = (from: number, to: number) => {
    // toSpliced returns a copy, so lines stays intact and lines[from] below still finds the moved
    // item; from must be a valid index.
    const next = lines.toSpliced(from, 1);
    setLines(next.toSpliced(to, 0, lines[from]!));
  };
  return (
    <>
      <ReorderableList items={lines} keyOf={(line) => line} nameOf={(line) => line} onMove={move}>
        {(line, _, handle) => (
          <div style={{ paddingBottom: 8 }}>
            <SurfaceCard padding="4px 14px 4px 4px">
              <div style={{ display: 'flex', alignItems: 'center', gap: 6 }}>
                {handle}
                <span className="emphasis" style={{ minWidth: 0 }}>
                  {line}
                </span>
              </div>
            </SurfaceCard>
          </div>
        )}
      </ReorderableList>
      <div style={{ height: 260, display: 'grid' }} data-scrolls>
        <PullToRefresh onRefresh={() => new Promise((resolve) => setTimeout(resolve, 1500))}>
          <p className="body-text">500 élèves</p>
          <WindowedList items={pupils} keyOf={(pupil) => pupil} rowHeight={52} gap={8} label="Élèves">
            {(pupil) => <SurfaceCard compact>{pupil}</SurfaceCard>}
          </WindowedList>
        </PullToRefresh>
      </div>
    </>
  );
}
