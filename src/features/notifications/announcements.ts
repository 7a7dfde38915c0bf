/*
 * Defines the notice that the sources of the bell produce, and turns the backend's announcements
 * into such notices. An item without identifier or title yields nothing, and a link gets a button
 * only if it belongs to the product's site.
 */
import { Megaphone } from 'lucide';
import type { JsonObject } from '../../api/exchange';
import { textOf } from '../../data/json';
import type { Icon } from '../../ui/icons/AppIcon';
import { isProductSiteLink } from '../about';

/** One line of « Notifications ». */
export interface HomeNotice {
  /** Its beginning tells its kind: `annonce:`, `maj:`, `parents:`. */
  readonly key: string;
  readonly title: string;
  readonly text: string;
  readonly icon: Icon;
  readonly colour: string;
  readonly action: 'aucune' | 'ouvrirLien' | 'ouvrirClasse' | 'telechargerMiseAJour';
  readonly actionLabel?: string;
  /**
   * What the action needs later: `lien` for a link, `classroom_id` for a class, nothing for an
   * update.
   */
  readonly actionData: JsonObject;
  readonly read: boolean;
}

/** What the maker tells every teacher, from the backend's list. */
export const buildAnnouncementNotices = (items: readonly JsonObject[]): HomeNotice[] =>
  items.flatMap((item) => {
    const [id = '', title = '', text = '', link = ''] = ['id', 'titre', 'texte', 'lien'].map((key) =>
      textOf(item[key]),
    );
    // The key is what read and deleted marks hang on, so an item without identifier could not be
    // told from another.
    if (!id || !title.trim()) return [];
    return [
      {
        key: `annonce:${id}`,
        title,
        text,
        icon: Megaphone,
        colour: '#176b63',
        read: false,
        ...(isProductSiteLink(link)
          ? { action: 'ouvrirLien', actionLabel: 'Ouvrir le lien', actionData: { lien: link } }
          : { action: 'aucune', actionData: {} }),
      },
    ];
  });
