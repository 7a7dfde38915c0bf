import type { App } from '../../app';
import { Notifier } from '../../core/notifier';

/** What the teacher has put away on the welcome screen. It stays away until the next start where it can't be stored. */
export const homeChoices = ({ platform: { preferences } }: App) => {
  const hiddenSections = new Notifier<ReadonlySet<string>>(new Set(preferences.getList('accueil_rubriques_masquees')));
  const toggleHiddenHomeSection = async (section: string): Promise<void> => {
    const next = new Set(hiddenSections.value);
    if (!next.delete(section)) next.add(section);
    hiddenSections.value = next;
    await preferences.setList('accueil_rubriques_masquees', [...next].toSorted());
  };
  return {
    hiddenSections,
    toggleHiddenHomeSection,
  };
};
