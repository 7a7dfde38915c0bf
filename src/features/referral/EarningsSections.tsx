/*
 * Turns a loaded sponsor space into two figures and three lists, without state or requests of its
 * own. The records stay raw JSON until they are drawn: the helpers from `earnings` make the total,
 * the amounts and the detail lines out of them. One list component serves colleagues, commissions
 * and withdrawals, which differ only in their wording.
 */
import type { JsonObject } from '../../api/exchange';
import { textOf } from '../../data/json';
import { FigureTile, FigureTiles } from '../../ui/cards/FigureTiles';
import { SectionCard } from '../../ui/cards/SectionCard';
import { amountText, detailsText, totalOf } from './earnings';
import css from './EarningsSections.module.css';
import type { SponsorSpace } from './sponsorSpace';

/** What was earned and paid out, and by whom. */
export const EarningsSections = ({ space: { colleagues, commissions, withdrawals } }: { space: SponsorSpace }) => (
  <>
    <FigureTiles>
      <FigureTile label="Commissions" value={amountText(totalOf(commissions))} tint="vert" />
      <FigureTile
        label={colleagues.length > 1 ? 'Collègues parrainés' : 'Collègue parrainé'}
        value={colleagues.length}
        tint="miel"
      />
    </FigureTiles>
    <Entries
      title="Vos collègues"
      one="Collègue"
      none="Aucun collègue n'est encore venu avec votre code."
      items={colleagues}
    />
    <Entries title="Commissions" one="Commission" none="Aucune commission pour le moment." items={commissions} />
    <Entries
      title="Retraits"
      note="Pour recevoir vos commissions, écrivez au service client (« Réglages », « Nous contacter »)."
      one="Retrait"
      none="Aucun retrait pour le moment."
      items={withdrawals}
    />
  </>
);

/**
 * The wording is passed in because the three lists share one layout.
 */
interface EntriesProps {
  title: string;
  note?: string;
  /** The name of an entry that has none. */
  one: string;
  /** Said in place of entries. */
  none: string;
  /**
   * Raw records: `nom`, `montant`, `statut` and `date` may each be absent, and the row still has
   * to make sense.
   */
  items: readonly JsonObject[];
}
/**
 * A commission without `nom`, with `montant` 12500 and `statut` VALIDEE, reads "Commission",
 * "Validée" and "12 500 F CFA". A missing amount leaves its place empty rather than showing zero.
 * Rows are keyed by position, which suits them as long as they hold no state.
 */
function Entries({ title, note, one, none, items }: EntriesProps) {
  return (
    <SectionCard title={title} subtitle={note}>
      {items.length === 0 && <p className="body-text">{none}</p>}
      <ul>
        {items.map((item, index) => (
          <li key={index} className={css.entry}>
            <span className={css.texts}>
              <span>{textOf(item['nom']) ?? one}</span>
              <span className="body-text">{detailsText(item)}</span>
            </span>
            <strong className={css.amount}>{amountText(item['montant'])}</strong>
          </li>
        ))}
      </ul>
    </SectionCard>
  );
}
