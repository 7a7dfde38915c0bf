/*
 * Turns blocks of content data into elements: `ContentBlocks` looks up each block's `type` in
 * `kinds` and calls the function found there with the whole block. That function picks its fields,
 * passes them through readers such as `textIn`, `textsIn` and `mapsIn`, and builds the result from
 * the small parts further down. Those parts draw nothing when they get no text or no items, so the
 * functions can hand them optional fields without checking first.
 */
import { Check, Lightbulb, X } from 'lucide';
import { Fragment, type ReactNode } from 'react';
import { listIn, mapsIn, type JsonMap } from '../../data/json';
import { AppIcon } from '../icons/AppIcon';
import css from './ContentBlocks.module.css';
import { Emphasis } from './Emphasis';
import { textIn, textsIn } from './reading';
import { SelfTestBlock } from './SelfTestBlock';

/** Content one below the other. A block of an unknown type, or with nothing to show, takes no room. */
export const ContentBlocks = ({ blocks }: { blocks: readonly JsonMap[] }) => (
  <div className={css.blocks}>
    {blocks.map((block, at) => (
      <Fragment key={at}>{kinds.get(block['type'])?.(block)}</Fragment>
    ))}
  </div>
);

/**
 * The keys and the field names taken out of each block are those of the content data, so renaming
 * one here makes stored blocks vanish without an error. The key type is unknown because `type`
 * comes unchecked from JSON: whatever isn't a key finds nothing, and the optional call then draws
 * nothing. The functions may use parts declared further down, since they run only when a block is
 * drawn. A new kind of block needs only a new entry.
 */
const kinds = new Map<unknown, (block: JsonMap) => ReactNode>([
  ['texte', ({ texte }) => <Paragraph text={textIn(texte)} />],
  [
    'regle',
    ({ titre, texte }) => (
      <section className={css.rule}>
        <Title text={textIn(titre)} />
        <Paragraph text={textIn(texte)} />
      </section>
    ),
  ],
  [
    'comparaison',
    ({ colonnes }) =>
      some(mapsIn(colonnes), (columns) => (
        <div className={css.columns}>
          {columns.map(({ titre, texte, exemples, explication }, at) => (
            <section key={at} className={css.card}>
              <Title text={textIn(titre)} />
              <Paragraph text={textIn(texte)} />
              <Bullets items={textsIn(exemples)} />
              <Paragraph text={textIn(explication)} secondary />
            </section>
          ))}
        </div>
      )),
  ],
  [
    'exemples',
    ({ titre, items }) =>
      some(textsIn(items), (texts) => (
        <section className={css.group}>
          <Title text={textIn(titre)} />
          <Bullets items={texts} />
        </section>
      )),
  ],
  [
    'astuce',
    ({ texte }) =>
      textIn(texte) && (
        <section className={css.hint}>
          <AppIcon icon={Lightbulb} size={20} colour="var(--on-warm)" />
          <Paragraph text={textIn(texte)} />
        </section>
      ),
  ],
  [
    'erreurs',
    ({ items }) =>
      some(mapsIn(items), (mistakes) => (
        <ul className={css.card}>
          {mistakes.map(({ faux, correct, note }, at) => (
            <li key={at} className={css.mistake}>
              <AppIcon icon={X} size={18} colour="var(--rose)" />
              <Paragraph text={textIn(faux)} />
              <AppIcon icon={Check} size={18} colour="var(--vert)" />
              <Paragraph text={textIn(correct)} />
              <Paragraph text={textIn(note)} secondary />
            </li>
          ))}
        </ul>
      )),
  ],
  [
    'a_retenir',
    ({ items }) =>
      some(textsIn(items), (texts) => (
        <section className={css.remember}>
          <Title text="À retenir" />
          <Bullets items={texts} />
        </section>
      )),
  ],
  ['tableau', ({ entetes, lignes }) => <Table heads={listIn(entetes)} lines={listIn(lignes).filter(Array.isArray)} />],
  [
    'paires',
    ({ titre, entetes, items }) =>
      some(mapsIn(items), (pairs) => (
        <section className={css.card}>
          <Title text={textIn(titre)} />
          <Pair heads one={textsIn(entetes)[0]} other={textsIn(entetes)[1]} />
          {pairs.map(({ courant, soigne, exemple, note }, at) => (
            <div key={at} className={css.item}>
              <Pair one={textIn(courant) ?? '—'} other={textIn(soigne) ?? '—'} />
              <Paragraph text={textIn(exemple)} secondary />
              <Paragraph text={textIn(note)} secondary />
            </div>
          ))}
        </section>
      )),
  ],
  [
    'mots',
    ({ items }) =>
      some(mapsIn(items), (words) => (
        <dl className={css.card}>
          {words.map(({ mot, sens, exemple }, at) => (
            <div key={at} className={css.item}>
              <dt className={css.title}>{textIn(mot)}</dt>
              <dd>
                <Paragraph text={textIn(sens)} />
                <Paragraph text={textIn(exemple)} secondary />
              </dd>
            </div>
          ))}
        </dl>
      )),
  ],
  [
    'test',
    ({ consigne, questions }) =>
      some(mapsIn(questions), (asked) => <SelfTestBlock consigne={textIn(consigne)} questions={asked} />),
  ],
  [
    'modele_texte',
    ({ paragraphes }) =>
      some(textsIn(paragraphes), (paragraphs) => (
        <blockquote className={css.model}>
          {paragraphs.map((paragraph, at) => (
            <Paragraph key={at} text={paragraph} />
          ))}
        </blockquote>
      )),
  ],
]);

/**
 * Calls `draw` only when there are items; otherwise it gives false, which React draws as nothing.
 * Wrapping the whole frame in it, and not just the list, keeps a card or a heading from standing
 * alone: an `exemples` block with a title but no items shows neither. It is a plain function and
 * not a component, so `draw` must not call hooks.
 */
const some = <T,>(items: readonly T[], draw: (items: readonly T[]) => ReactNode): ReactNode =>
  items.length > 0 && draw(items);

/**
 * A heading is bold already by its element, so its marked words go through `plain` and take no
 * colour. Undefined or empty text leaves out the whole `h3`, not just its content.
 */
const Title = ({ text }: { text: string | undefined }) =>
  text && (
    <h3 className={css.title}>
      <Emphasis plain>{text}</Emphasis>
    </h3>
  );

/**
 * `secondary` only changes the style, for explanations, examples and notes below a main text.
 * Without text there is no `p`, so an optional field leaves no empty paragraph behind.
 */
const Paragraph = ({ text, secondary }: { text: string | undefined; secondary?: boolean }) =>
  text && (
    <p className={secondary ? css.secondary : css.text}>
      <Emphasis>{text}</Emphasis>
    </p>
  );

/**
 * The list goes through `some` here too, because a card of a `comparaison` may come without
 * examples, and an empty `ul` would still be in the page.
 */
const Bullets = ({ items }: { items: readonly string[] }) =>
  some(items, (texts) => (
    <ul className={css.bullets}>
      {texts.map((text, at) => (
        <li key={at}>
          <Emphasis>{text}</Emphasis>
        </li>
      ))}
    </ul>
  ));

/** Two forms beside each other; below each other where the screen is narrow for them. */
const Pair = ({ one, other, heads }: { one: string | undefined; other: string | undefined; heads?: boolean }) =>
  (one || other) && (
    <div className={heads ? css.heads : css.pair}>
      <p>{one && <Emphasis>{one}</Emphasis>}</p>
      <p>{other && <Emphasis>{other}</Emphasis>}</p>
    </div>
  );

/** As many cells in each line as the longest has; an empty one shows a dash. */
function Table({ heads, lines }: { heads: readonly unknown[]; lines: readonly (readonly unknown[])[] }) {
  // Headings alone aren't worth a table. The caller has already dropped lines that aren't arrays,
  // so a table made only of such lines ends here as well.
  if (lines.length === 0) return null;
  // The column numbers, counted over the headings and all lines: 2 headings with lines of 3 and 1
  // cells give [0, 1, 2]. The third heading and the two cells that the short line lacks then show
  // a dash, which keeps the columns aligned. Without any headings, the whole `thead` is left out
  // and no row of dashes appears.
  const places = Array.from({ length: Math.max(heads.length, ...lines.map((line) => line.length)) }, (_, at) => at);
  return (
    <div className={css.wide}>
      <table className={css.table}>
        {heads.length > 0 && (
          <thead>
            <tr>
              {places.map((at) => (
                <th key={at}>{textIn(heads[at]) ?? '—'}</th>
              ))}
            </tr>
          </thead>
        )}
        <tbody>
          {lines.map((line, row) => (
            <tr key={row}>
              {places.map((at) => (
                <td key={at}>
                  <Emphasis>{textIn(line[at]) ?? '—'}</Emphasis>
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
