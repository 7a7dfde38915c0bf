/*
 * Keeps the followed committees and the one shown at home, in notifiers for the screens and in the
 * preferences for the next start. Both are read once, when the service is made; changes set the
 * notifier first and then write.
 */
import type { App } from '../../../app';
import { committeesInKindOrder, type CommitteeKind } from '../../../core/committees';
import { Notifier } from '../../../core/notifier';
import { profileNotKept } from '../../../data/teacherProfile';

const followedKey = 'activites_extra_profil_v1';
const homeKey = 'activites_extra_accueil_unique_v1';
/**
 * Stored when no committee is to be shown, to tell that from nothing stored, where the first
 * followed one is taken.
 */
const none = '-';

/** The committees that the teacher follows, and the one that the welcome screen shows. */
export const extraActivities = ({ platform: { preferences } }: App) => {
  const stored = committeesInKindOrder(preferences.getList(followedKey) ?? []);
  const chosen = preferences.getText(homeKey);
  const chosenExtraActivities = new Notifier(stored);
  const homeExtraActivity = new Notifier<CommitteeKind | undefined>(
    chosen === none ? undefined : (stored.find((kind) => kind === chosen) ?? stored[0]),
  );
  const showAtHome = (kind: CommitteeKind | undefined): Promise<boolean> => {
    homeExtraActivity.value = kind;
    return preferences.setText(homeKey, kind ?? none);
  };
  return {
    chosenExtraActivities,
    homeExtraActivity,
    /** The one on the welcome screen stays where it is still followed. */
    async follow(kinds: readonly CommitteeKind[]): Promise<void> {
      const next = committeesInKindOrder(kinds);
      chosenExtraActivities.value = next;
      const writes = [
        preferences.setList(followedKey, next),
        showAtHome(next.find((kind) => kind === homeExtraActivity.value) ?? next[0]),
      ];
      // One write answering false is enough to throw.
      if (!(await Promise.all(writes)).every(Boolean)) throw profileNotKept();
    },
    async saveHomeActivity(kind: CommitteeKind | undefined): Promise<void> {
      // A kind that is not followed is not found, and so counts as none.
      await showAtHome(chosenExtraActivities.value.find((one) => one === kind));
    },
  };
};
