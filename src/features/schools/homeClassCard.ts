import type { App } from '../../app';
import { loadSchool } from '../../data/client/schoolData';
import { readJsonMap, textOf } from '../../data/json';
import { activeClass } from './activeClass';

/** The active class in a few words, for the first screen: known before any list is read. */
export interface ActiveClassSummary {
  readonly school_id: string;
  readonly classroom_id: string;
  readonly nom: string;
  readonly niveau: string;
  readonly annee: string;
  /** How many pupils. */
  readonly effectif: number;
}
const storedKey = 'accueil_classe_active';

export const homeClassCard = (app: App) => {
  const { preferences } = app.platform;
  const active = () => app.service(activeClass).current.value;
  const stored = (): ActiveClassSummary | undefined => {
    const { school_id, classroom_id, nom, niveau, annee, effectif } = readJsonMap(preferences.getText(storedKey)) ?? {};
    if (typeof school_id !== 'string' || typeof classroom_id !== 'string') return undefined;
    if (classroom_id !== active()?.classId) return undefined;
    return {
      school_id,
      classroom_id,
      nom: textOf(nom) ?? '',
      niveau: textOf(niveau) ?? '',
      annee: textOf(annee) ?? '',
      effectif: typeof effectif === 'number' ? effectif : 0,
    };
  };
  return {
    /** As it was last time; nothing where another class is active since. */
    stored,
    /** As it is now, or as it was where neither backend nor phone can tell. Nothing without an active class. */
    async refresh(): Promise<ActiveClassSummary | undefined> {
      const { schoolId, classId } = active() ?? {};
      if (!schoolId || !classId) return undefined;
      try {
        const { value } = await loadSchool(app.api, schoolId);
        const record = value.classes.find(({ classroom_id }) => classroom_id === classId);
        if (!record) return undefined;
        const summary: ActiveClassSummary = {
          school_id: schoolId,
          classroom_id: classId,
          nom: record.nom ?? '',
          niveau: record.niveau ?? '',
          annee: record.annee_scolaire ?? '',
          effectif: record.eleves.length,
        };
        void preferences.setText(storedKey, JSON.stringify(summary));
        return summary;
      } catch {
        return stored();
      }
    },
  };
};
