/*
 * Draws the pupils of one class: a search field, a count, a menu for the list and a row per pupil,
 * or an empty state with two ways to add pupils. The search text and the details switch are held
 * by the parent, which gets a complete new `ListView` through `onView` at each change. The pupils
 * of the record go through a chain: ranked first, then filtered by the search, then passed through
 * `useRows` to the rows. The form, the import and the actions on a pupil are left to `./actions`,
 * which fetches their code at the tap.
 */
import { FileSpreadsheet, Plus, SlidersHorizontal, UserRoundPlus, UsersRound } from 'lucide';
import { useCallback, useMemo, useRef } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import type { PupilRecord } from '../../../data/records';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { SearchField } from '../../../ui/fields/SearchField';
import { useRows } from '../../../ui/lists/useRows';
import { EmptyState } from '../../../ui/states/EmptyState';
import { TextButton } from '../../../ui/TextButton';
import { classHub, type ClassEntry } from '../../schools';
import { DoublesNotice } from '../doubles/DoublesNotice';
import { namesakeTexts, PupilRow } from '../../pupils';
import { importClassList, openPupilForm, showPupilActions } from './actions';
import css from './ClassDetailScreen.module.css';
import { findPupils, initialsOf, listedLine, listedName, rankedPupils } from './pupilList';

export interface ListView {
  readonly search: string;
  /** Parents' contacts and conduct stand in the list. */
  readonly details: boolean;
}
interface PupilsTabProps {
  entry: ClassEntry;
  view: ListView;
  onView: (view: ListView) => void;
}

export function PupilsTab({ entry, view, onView }: PupilsTabProps) {
  const app = useApp();
  const pupils = entry.record.eleves;
  // Ranked before the search is applied, so a pupil keeps the rank held in the whole class: number
  // 12 still shows 12 when it is the only one found.
  const all = useMemo(() => rankedPupils(pupils), [pupils]);
  const found = useMemo(() => findPupils(all, view.search), [all, view.search]);
  const rows = useRows(found);
  const today = app.platform.clock.today();
  // Built from the whole class and not from `found`, since a namesake that the search hides must
  // still be told apart.
  const namesakes = useMemo(() => namesakeTexts(pupils, today), [pupils, today]);
  // One function serves all the rows and stays the same between renders until the app or the class
  // changes.
  const openActions = useCallback((pupil: PupilRecord) => showPupilActions(app, entry, pupil), [app, entry]);
  // Where `classes` is not there yet, `offline` is undefined and the plain text for an empty class
  // is shown.
  const { offline } = app.service(classHub).state.value.classes ?? {};
  const areElsewhere = offline && app.api.missing.has('ecole');
  // This return has to stay below the hooks: React needs the same hooks at each render, and a
  // class can go from no pupil to some while the tab is open.
  if (pupils.length === 0)
    return (
      <EmptyState
        icon={UsersRound}
        message={
          areElsewhere
            ? "Les élèves de cette classe sont au serveur : ce téléphone n'a pas la place de les garder.\nIls s'affichent dès qu'il y a Internet."
            : "Aucun élève pour l'instant.\nAjoutez vos élèves un par un ou importez la liste depuis Excel."
        }
        action={
          <div className={css.column}>
            <BigButton icon={UserRoundPlus} label="Ajouter un élève" onTap={() => openPupilForm(app, entry)} />
            <BigButton
              secondary
              icon={FileSpreadsheet}
              label="Importer depuis Excel"
              onTap={() => importClassList(app, entry)}
            />
          </div>
        }
      />
    );
  // Blanks alone are no search, so the count stays plain. With 3 found among 40, « 3 sur » is put
  // before the count of the class.
  const searching = view.search.trim() !== '';
  return (
    <>
      <DoublesNotice entry={entry} />
      <SearchField
        value={view.search}
        onChange={(search) => onView({ ...view, search })}
        hint="Rechercher un élève…"
        found={() => found.length}
      />
      <div className={css.listHead}>
        <h2 className={css.count}>
          {searching && `${found.length} sur `}
          {counted(pupils.length, 'élève')}
        </h2>
        <OrganiseButton details={view.details} onDetails={(details) => onView({ ...view, details })} />
        <TextButton look="filled" icon={Plus} label="Ajouter" onTap={() => openPupilForm(app, entry)} />
      </div>
      {found.length === 0 ? (
        <p className="body-text">Aucun élève ne correspond à « {view.search.trim()} ».</p>
      ) : (
        <SurfaceCard padding="2px 8px" testId="liste_eleves_compacte">
          <ul aria-label="Élèves">
            {rows.map(({ pupil, rank }) => (
              <PupilRow
                key={pupil.student_id}
                pupil={pupil}
                rank={rank}
                name={listedName(pupil)}
                line={listedLine(pupil, view.details, namesakes.get(pupil.student_id))}
                initials={initialsOf(pupil)}
                onTap={openActions}
              />
            ))}
          </ul>
        </SurfaceCard>
      )}
    </>
  );
}

/**
 * The menu's code is fetched at the first tap, and the menu is placed by the span around the
 * button.
 */
function OrganiseButton({ details, onDetails }: { details: boolean; onDetails: (details: boolean) => void }) {
  const { navigator } = useApp();
  const place = useRef<HTMLSpanElement>(null);
  const open = async () => {
    const { showMenu } = await import('../../../ui/PopupMenu');
    const chosen = await showMenu(navigator, place.current!, [
      {
        value: 'ordre',
        label: 'Ordre alphabétique',
        detail: 'Ordre officiel des listes, relevés et exports',
        disabled: true,
      },
      { value: 'details', label: 'Afficher contacts et conduite', checked: details, apart: true },
    ]);
    // Only this choice does something: the alphabetical order is a disabled item that states the
    // rule, and closing the menu leaves the view as it is. The new value is the opposite of the
    // one drawn.
    if (chosen === 'details') onDetails(!details);
  };
  return (
    <span ref={place} className={css.organise} aria-label="Organiser la liste" title="Organiser la liste">
      <TextButton icon={SlidersHorizontal} label="Organiser" onTap={open} />
    </span>
  );
}
