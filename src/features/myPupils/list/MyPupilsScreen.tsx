/*
 * Shows the pupils of one class, which can be searched, filtered by sex and put in one of two
 * orders. The outer component waits for the class entry and shows loading, failure or being
 * offline; once there is an entry, PupilsOfClass takes over. That component holds the current
 * choice in its state, and the visible list is always derived from the entry's pupils and this
 * choice, never stored. Only the order outlives the screen, as a flag in the preferences. A tap on
 * a pupil leads to the transcript or to a menu of actions, depending on the level of the class.
 */
import { ArrowDownAZ, Check, RotateCcw, SearchX } from 'lucide';
import { useCallback, useMemo, useRef, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { classLevelOf, isPrimaryLevel } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import type { PupilRecord } from '../../../data/records';
import { routes } from '../../../routes';
import { useRows } from '../../../ui/lists/useRows';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { SearchField } from '../../../ui/fields/SearchField';
import { useLikelyScreens } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { EmptyState } from '../../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { LateNotice } from '../../../ui/states/LateNotice';
import { OfflineNotice } from '../../../ui/states/OfflineNotice';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { TextButton } from '../../../ui/TextButton';
import { activeClassOf, classDisplayName, classHub, NoPupils, useClassEntry, type ClassEntry } from '../../schools';
import { showPupilActions } from '../classDetail/actions';
import { refreshClass } from '../classDetail/refreshClass';
import { fieldText, namesakeTexts, pupilFullName, pupilInitials, PupilRow, sexOf, sexWords } from '../../pupils';
import { choosePupils, type ListChoice } from './myPupils';
import css from './MyPupilsScreen.module.css';

/**
 * The flag is stored on the phone under this name, so renaming it would forget the order a teacher
 * has chosen.
 */
const orderKey = 'mes_eleves_tri_alphabetique';
/**
 * Kept outside the component so that each render passes the same array.
 */
const likelyScreens = [routes.pupilTranscript];

/** The pupils of a class, to choose one of them. */
export default function MyPupilsScreen({ schoolClass }: { schoolClass: ActiveClass }) {
  const app = useApp();
  const { entry, failure, offline } = useClassEntry(schoolClass.classId);
  useLikelyScreens(likelyScreens);
  // Pulling to refresh renews the one class if it is known, and otherwise loads the classes again.
  // Without an entry, a failure while online gets a general sentence; while offline, the failure's
  // own text is passed on. With no failure the message is empty and the panel has nothing to
  // report.
  return (
    <Page
      header={<ScreenHeader title="Mes élèves" />}
      onRefresh={async () => (entry ? refreshClass(app, entry) : app.service(classHub).load())}
    >
      <LateNotice>{offline && <OfflineNotice {...offline} />}</LateNotice>
      {entry ? (
        <PupilsOfClass entry={entry} />
      ) : (
        <LoadingOrErrorPanel
          message={failure && !offline ? 'Impossible de charger la liste des élèves.' : failure}
          onRetry={() => void app.service(classHub).load()}
        />
      )}
    </Page>
  );
}

/**
 * Works on an entry that is already there, which spares its hooks the case of a missing class. A
 * class without pupils and a search without results are told apart: the first offers NoPupils in
 * place of the whole search, the second keeps the fields and offers a reset.
 */
function PupilsOfClass({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  const { preferences } = app.platform;
  const pupils = entry.record.eleves;
  // What the reset button restores. The order is left out on purpose of the spread, so a teacher
  // who resets the search keeps the chosen order.
  const everyone = { search: '', sex: 'Tous' } as const;
  // The function form reads the preference on the first render only. A stored false is respected,
  // since ?? falls back to alphabetical only when nothing was stored.
  const [choice, setChoice] = useState<ListChoice>(() => ({
    ...everyone,
    alphabetical: preferences.getFlag(orderKey) ?? true,
  }));
  // Filtering and sorting run again only when the pupils or the choice change, and until then
  // useRows receives the same array.
  const found = useMemo(() => choosePupils(pupils, choice), [pupils, choice]);
  // The list draws these rows, while the number of results and the empty state go by found.
  const rows = useRows(found);
  const today = app.platform.clock.today();
  // Worked out from the whole class rather than from the pupils found, so the text that tells
  // namesakes apart does not come and go while someone types.
  const namesakes = useMemo(() => namesakeTexts(pupils, today), [pupils, today]);
  // Stays the same function until the app or the entry changes, so the rows are not handed a new
  // one at each key typed in the search.
  const openPupil = useCallback(
    (pupil: PupilRecord) =>
      isPrimaryLevel(classLevelOf(entry.record))
        ? app.navigator.open(routes.pupilTranscript, { schoolClass: activeClassOf(entry), pupil })
        : showPupilActions(app, entry, pupil),
    [app, entry],
  );
  // The list changes at once; saving the preference is not waited for.
  const order = (alphabetical: boolean) => {
    setChoice({ ...choice, alphabetical });
    void preferences.setFlag(orderKey, alphabetical);
  };
  // The line under a name joins sex, matricule and namesake text. The Set removes a part that
  // occurs twice and the filter drops missing ones: the parts A, nothing and A become just A, with
  // no stray separator.
  return (
    <>
      <SurfaceCard>
        <h2 className="heading">{classDisplayName(entry)}</h2>
        <p className="emphasis">{counted(pupils.length, 'élève')}</p>
        <p className="body-text">{entry.schoolYear}</p>
      </SurfaceCard>
      {pupils.length === 0 ? (
        <NoPupils classId={entry.record.classroom_id} message="Aucun élève dans cette classe pour le moment." />
      ) : (
        <>
          <SearchField
            value={choice.search}
            onChange={(search) => setChoice({ ...choice, search })}
            hint="Rechercher un élève…"
            found={() => found.length}
          />
          <ChoiceChips
            compact
            label="Genre"
            options={(['Tous', 'F', 'M'] as const).map((value) => ({
              value,
              label: value === 'Tous' ? value : sexWords[value],
              ...(value === choice.sex && { icon: Check }),
            }))}
            value={choice.sex}
            onChange={(sex) => setChoice({ ...choice, sex })}
          />
          <div className={css.head}>
            <SectionTitle text="Liste des élèves" />
            <OrderButton alphabetical={choice.alphabetical} onChange={order} />
          </div>
          {found.length === 0 ? (
            <EmptyState
              icon={SearchX}
              message="Aucun élève trouvé"
              action={
                <BigButton
                  secondary
                  icon={RotateCcw}
                  label="Réinitialiser la recherche"
                  onTap={() => setChoice({ ...choice, ...everyone })}
                />
              }
            />
          ) : (
            <SurfaceCard padding="2px 8px">
              <ul aria-label="Élèves">
                {rows.map((pupil) => (
                  <PupilRow
                    key={pupil.student_id}
                    pupil={pupil}
                    name={pupilFullName(pupil)}
                    line={[
                      ...new Set([
                        sexWords[sexOf(pupil)!],
                        fieldText(pupil.matricule),
                        namesakes.get(pupil.student_id),
                      ]),
                    ]
                      .filter(Boolean)
                      .join(' · ')}
                    initials={pupilInitials(pupil)}
                    onTap={openPupil}
                  />
                ))}
              </ul>
            </SurfaceCard>
          )}
        </>
      )}
    </>
  );
}

/**
 * Shows the current order and offers both in a menu. It keeps no state of its own: the choice goes
 * up through onChange and comes back as alphabetical.
 */
function OrderButton({ alphabetical, onChange }: { alphabetical: boolean; onChange: (alphabetical: boolean) => void }) {
  const { navigator } = useApp();
  // The menu is given this element as its place. The span is drawn whenever the button is, so it
  // is set by the time of a tap.
  const place = useRef<HTMLSpanElement>(null);
  const open = async () => {
    // The menu's code is fetched on the first tap and not with the screen.
    const { showMenu } = await import('../../../ui/PopupMenu');
    const chosen = await showMenu(navigator, place.current!, [
      { value: true, label: 'Ordre alphabétique (A → Z)', checked: alphabetical },
      { value: false, label: "Ordre d'enregistrement", checked: !alphabetical },
    ]);
    // Compared with undefined because false is a real answer, the order of registration. A plain
    // truth test would make that order impossible to choose.
    if (chosen !== undefined) onChange(chosen);
  };
  return (
    <span ref={place} aria-label="Trier la liste" title="Trier la liste">
      <TextButton icon={ArrowDownAZ} label={alphabetical ? 'A → Z' : 'Enregistrement'} onTap={open} />
    </span>
  );
}
