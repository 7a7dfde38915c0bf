/*
 * Draws the head of the sheets page, with the class, a button for a new sheet, one for the level
 * and one for help. The filter belongs to the parent: a chosen level goes out through onFilter and
 * returns as a prop.
 */
import { ListFilter } from 'lucide';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { ChoiceSheet } from '../../ui/dialogs/ChoiceSheet';
import { IconButton } from '../../ui/IconButton';
import { AddButton } from '../../ui/pages/AddButton';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHelpButton } from '../help';
import { showActiveClassDialog, useClassLabel } from '../schools';
import { levelsOf, type SheetFilter } from './list/filterSheets';
import type { ListedSheet } from '../sheetCopies';

interface Given extends ForClass {
  readonly sheets: readonly ListedSheet[];
  readonly filter: SheetFilter;
  readonly onFilter: (filter: SheetFilter) => void;
  readonly onNew: () => Promise<void>;
}

/**
 * The level button gets its onTap only when there are sheets, since the choices are made from
 * their levels.
 */
export function MySheetsHeader({ schoolClass, sheets, filter, onFilter, onNew }: Given) {
  const app = useApp();
  const classLabel = useClassLabel(schoolClass);
  const chooseLevel = async () => {
    // While the filter has an activeLevel, the button opens the dialog for the active class
    // instead of the list of levels.
    if (filter.activeLevel) return showActiveClassDialog(app, schoolClass);
    // Empty text stands for all levels within the sheet of choices, and is turned back into
    // undefined before it reaches the filter.
    const options = [
      { value: '', label: 'Tous les niveaux' },
      ...levelsOf(sheets).map((level) => ({ value: level, label: level })),
    ];
    const current = filter.chosenLevel ?? '';
    const level = await app.navigator.show<string>(
      <ChoiceSheet icon={ListFilter} title="Filtrer par niveau" subtitle="" options={options} current={current} />,
    );
    // No answer leaves the filter as it was, whereas the empty answer clears the chosen level. The
    // rest of the filter is kept.
    if (level !== undefined) onFilter({ ...filter, chosenLevel: level || undefined });
  };
  return (
    <PageHeader
      title="Mes fiches"
      subtitle={classLabel}
      actions={
        <>
          <AddButton label="Nouvelle fiche" word="Nouvelle" onTap={onNew} />
          <IconButton icon={ListFilter} label="Filtrer par niveau" {...(sheets.length > 0 && { onTap: chooseLevel })} />
          <ScreenHelpButton title="Mes fiches" steps={help} note={helpNote} />
        </>
      }
    />
  );
}

/**
 * Users read these steps as they stand, so they have to change along with the gestures, buttons
 * and labels they describe.
 */
const help = [
  "Toutes vos fiches générées sont ici, les plus récentes d'abord. Touchez une fiche pour l'ouvrir.",
  'Retrouvez une fiche avec la zone de recherche, ou filtrez par discipline avec les boutons « Tous », « Français »… Le bouton de réglage en haut choisit le niveau.',
  "Le menu aux trois points d'une fiche permet de l'ouvrir en PDF, l'imprimer, la modifier, la préparer à nouveau ou la supprimer.",
  'Un appui long sur une fiche la sélectionne : vous pouvez alors en cocher plusieurs pour les traiter ensemble.',
  "Les fiches de remédiation PNAPAS portent l'étiquette rose « Remédiation PNAPAS » ; elles sont enregistrées sur cet appareil.",
];
const helpNote = "La petite icône à droite d'une fiche indique si elle est disponible sans connexion.";
