/*
 * Ties tabs and swiped pages to one `day` index, so that a choice in either one moves both.
 */
import { useState } from 'react';
import { SurfaceCard } from '../../src/ui/cards/SurfaceCard';
import { Tabs } from '../../src/ui/choices/Tabs';
import { SwipedPages } from '../../src/ui/lists/SwipedPages';

/**
 * Tab values and page order both come from this array: index 2 is Jeudi in each.
 */
const days = ['Lundi', 'Mardi', 'Jeudi', 'Vendredi'];

export default function Examples() {
  const [day, setDay] = useState(1);
  return (
    <>
      <Tabs label="Jours" options={days.map((label, value) => ({ label, value }))} value={day} onChange={setDay} />
      <div style={{ height: 90 }}>
        <SwipedPages
          pages={days.map((key) => ({ key, content: <SurfaceCard>Séances du {key.toLowerCase()}</SurfaceCard> }))}
          index={day}
          onIndexChange={setDay}
        />
      </div>
    </>
  );
}
