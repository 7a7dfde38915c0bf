import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { homeToolTiles, type HomeTool } from './homeToolTiles';

/** As many as the welcome screen has room for. */
export const mostHomeTools = 8;

const defaultHomeTools = [
  'Emploi du temps',
  'Programme',
  'Dictionnaire',
  'Mes documents',
  "Registre d'appel",
  'Répartition mensuelle',
  'Exercices',
  'Journal de classe',
];

/** Keys in the teacher's order; nothing where the teacher has not chosen. */
export type ToolChoice = readonly string[] | undefined;

/** What the welcome screen shows for a choice. A tool that is no more is passed over, and it is never left empty. */
export function resolveHomeTools(choice: ToolChoice, tools: readonly HomeTool[] = homeToolTiles): readonly HomeTool[] {
  const [chosen, usual] = [choice ?? [], defaultHomeTools].map((keys) =>
    keys.flatMap((key) => tools.find((tool) => tool.key === key) ?? []).slice(0, mostHomeTools),
  );
  return chosen!.length > 0 ? chosen! : usual!;
}

const choiceKey = 'outils_accueil_v1';

/** The tools on the welcome screen. A choice counts at once, and until the application ends where it can't be stored. */
export const homeToolsChoice = ({ platform: { preferences }, navigator }: App) => {
  const choice = new Notifier<ToolChoice>(preferences.getList(choiceKey));
  const saveHomeToolsChoice = (keys: ToolChoice) => {
    choice.value = keys?.length ? keys.slice(0, mostHomeTools) : undefined;
    void (choice.value ? preferences.setList(choiceKey, choice.value) : preferences.remove(choiceKey));
  };
  return {
    choice,
    saveHomeToolsChoice,
    toggleHomeTool: (key: string): void => {
      const keys = resolveHomeTools(choice.value).map((tool) => tool.key);
      if (!keys.includes(key))
        if (keys.length < mostHomeTools) saveHomeToolsChoice([...keys, key]);
        else
          navigator.showTimedMessage(
            `L'accueil affiche ${mostHomeTools} outils au plus : retirez-en un d'abord (coche verte).`,
          );
      else if (keys.length > 1) saveHomeToolsChoice(keys.filter((other) => other !== key));
      else navigator.showTimedMessage("Gardez au moins un outil sur l'accueil.");
    },
  };
};
