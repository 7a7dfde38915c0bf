/*
 * Lays out a sheet that has already been read: the header pairs first, then each section in its
 * order through `Section`, which leaves its lists to `Bullets`. It relies on the lists being
 * present even when they are empty, as `activitySheetOf` makes them.
 */
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { ActivitySection, PrintableActivity } from './activitySheet';
import css from './ActivitySheetView.module.css';

/** An activity as its printed sheet tells it, laid out for the phone. */
export const ActivitySheetView = ({ sheet }: { sheet: PrintableActivity }) => (
  <div className={css.sheet}>
    <div>
      {sheet.header.map(([label, value]) => (
        <p key={label}>
          <strong>{frenchSpaces(`${label} : `)}</strong>
          {value}
        </p>
      ))}
    </div>
    {sheet.sections.map((section, index) => (
      <Section key={index} of={section} />
    ))}
  </div>
);

/**
 * Each `ol` counts from 1 again, so a second block does not go on from the numbers of the first.
 * The rows become cards, a name above what is done, and the titles in `columns` are not shown.
 */
const Section = ({ of: { title, text, bullets, blocks, rows } }: { of: ActivitySection }) => (
  <section className={css.section}>
    <h2 className="title">{title}</h2>
    {text !== undefined && <p>{frenchSpaces(text)}</p>}
    <Bullets of={bullets} />
    {blocks.map(({ subtitle, steps }, index) => (
      <div key={index}>
        {subtitle !== undefined && <h3 className={css.subtitle}>{subtitle}</h3>}
        <ol className={css.steps}>
          {steps.map((step, place) => (
            <li key={place}>
              {frenchSpaces(step.text)}
              <Bullets of={step.bullets} />
            </li>
          ))}
        </ol>
      </div>
    ))}
    {rows.map(([name, done], index) => (
      <SurfaceCard key={index} padding="10px 14px">
        <strong>{name}</strong>
        <p>{frenchSpaces(done)}</p>
      </SurfaceCard>
    ))}
  </section>
);

/**
 * An empty list gives `false`, which React renders as nothing: callers need no test of their own.
 */
const Bullets = ({ of }: { of: readonly string[] }) =>
  of.length > 0 && (
    <ul className={css.bullets}>
      {of.map((text, index) => (
        <li key={index}>{frenchSpaces(text)}</li>
      ))}
    </ul>
  );
