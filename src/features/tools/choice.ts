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

/** Labels in the teacher's order; nothing where the teacher has not chosen. */
export type ToolChoice = readonly string[] | undefined;

/** What the welcome screen shows for a choice. A tool that is no more is passed over, and it is never left empty. */
export function resolveHomeTools(choice: ToolChoice, tools: readonly HomeTool[] = homeToolTiles): readonly HomeTool[] {
  const [chosen, usual] = [choice ?? [], defaultHomeTools].map((labels) =>
    labels.flatMap((label) => tools.find((tool) => tool.label === label) ?? []).slice(0, mostHomeTools),
  );
  return chosen!.length > 0 ? chosen! : usual!;
}

/** A choice of the time when fewer tools fitted is filled up once. */
export const completeHomeToolsChoice = (chosen: readonly string[]): readonly string[] =>
  [...new Set([...chosen.map(renameLegacyToolLabel), ...defaultHomeTools])].slice(0, mostHomeTools);

const renameLegacyToolLabel = (label: string) => (label === 'Documents' ? 'Mes documents' : label);

const choiceKey = 'outils_accueil_v1';
const completedKey = 'outils_accueil_complete_8';

/** The tools on the welcome screen. A choice counts at once, and until the application ends where it can't be stored. */
export const homeToolsChoice = ({ platform: { preferences }, navigator }: App) => {
  const choice = new Notifier<ToolChoice>(preferences.getList(choiceKey)?.map(renameLegacyToolLabel));
  const saveHomeToolsChoice = (labels: ToolChoice) => {
    choice.value = labels?.length ? labels.slice(0, mostHomeTools) : undefined;
    void (choice.value ? preferences.setList(choiceKey, choice.value) : preferences.remove(choiceKey));
    void preferences.setFlag(completedKey, true);
  };
  if (!preferences.getFlag(completedKey))
    saveHomeToolsChoice(choice.value?.length ? completeHomeToolsChoice(choice.value) : undefined);
  return {
    choice,
    saveHomeToolsChoice,
    toggleHomeTool: (label: string): void => {
      const labels = resolveHomeTools(choice.value).map((tool) => tool.label);
      if (!labels.includes(label))
        if (labels.length < mostHomeTools) saveHomeToolsChoice([...labels, label]);
        else
          navigator.showTimedMessage(
            `L'accueil affiche ${mostHomeTools} outils au plus : retirez-en un d'abord (coche verte).`,
          );
      else if (labels.length > 1) saveHomeToolsChoice(labels.filter((other) => other !== label));
      else navigator.showTimedMessage("Gardez au moins un outil sur l'accueil.");
    },
  };
};
