/*
 * Draws the head of the screen with its add button, its search and its menu. The add button
 * follows the state of the class hub: it is absent until the classes are known, adds a school
 * while there is none, and a class from then on. The menu is built from one table, whose keys come
 * back as the choice and lead to the action to run.
 */
import { EllipsisVertical, Search } from 'lucide';
import { useRef } from 'react';
import { useApp, type App } from '../../app';
import { routes } from '../../routes';
import { IconButton } from '../../ui/IconButton';
import { useNotifier } from '../../ui/navigator';
import { AddButton } from '../../ui/pages/AddButton';
import { PageHeader } from '../../ui/pages/PageHeader';
import { showHelp } from '../help';
import { addClass, addSchool, classHub, manageClasses, manageSchools } from '../schools';

/**
 * The order here is the order in the menu. Help has no `run` because it is opened with a title and
 * steps of its own, which `openMenu` supplies.
 */
const menu = {
  ajouter_ecole: { label: 'Ajouter une école', run: addSchool },
  gerer_ecoles: { label: 'Modifier / supprimer une école', run: manageSchools },
  gerer_classes: { label: 'Modifier / supprimer une classe', run: manageClasses },
  corbeille: { label: 'Corbeille', run: ({ navigator }: App) => navigator.open(routes.trash) },
  aide: { label: 'Aide', run: undefined },
} as const;
type Entry = keyof typeof menu;

/** The head of « Mes classes »: what comes next to add, and all that can be done with schools and classes. */
export function ClassHubHeader() {
  const app = useApp();
  const { classes } = useNotifier(app.service(classHub).state);
  // The menu is given the button's element, which must therefore pass its ref on.
  const menuButton = useRef<HTMLButtonElement>(null);
  const openMenu = async () => {
    // Loaded at the first opening, so that the screen can be drawn without it; later openings find
    // the module already there.
    const { showMenu } = await import('../../ui/PopupMenu');
    // `Object.keys` is typed as plain strings; the cast holds because the table is a constant with
    // just these keys.
    const items = (Object.keys(menu) as Entry[]).map((value) => ({ value, label: menu[value].label }));
    // The element is there, since it took a tap on this very button to come here.
    const chosen = await showMenu(app.navigator, menuButton.current!, items);
    if (!chosen) return;
    const { run } = menu[chosen];
    // Every entry with a `run` receives the app; the one without falls to the help.
    await (run ? run(app) : showHelp(app.navigator, { title: 'Mes classes', steps: help }));
  };
  return (
    <PageHeader
      title="Mes classes"
      actions={
        <>
          {classes && (
            <AddButton
              word="Ajouter"
              {...(classes.schools.length === 0
                ? { label: 'Ajouter une école', onTap: () => addSchool(app) }
                : { label: 'Ajouter une classe', onTap: () => addClass(app) })}
              testId="mes_classes_ajouter"
            />
          )}
          <IconButton
            icon={Search}
            label="Rechercher"
            onTap={() => app.navigator.open(routes.search)}
            testId="mes_classes_recherche"
          />
          <IconButton ref={menuButton} icon={EllipsisVertical} label="Plus d'options" onTap={openMenu} />
        </>
      }
    />
  );
}

/**
 * Stands below its use, which works because it is read at a tap, long after the module was loaded.
 */
const help = [
  "Ajoutez d'abord votre école (nom et année scolaire), puis vos classes avec « Ajouter une classe ».",
  'Touchez une classe pour voir ses élèves, ses outils (appel, notes, groupes…) et ses documents.',
  "Le menu d'une classe permet de la modifier ou de la supprimer ; une classe supprimée passe d'abord par la corbeille.",
  'Le programme de la semaine de chaque classe se consulte ici, semaine par semaine.',
];
