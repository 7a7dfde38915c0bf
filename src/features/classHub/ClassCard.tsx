/*
 * Shows the active class with its name, school and number of pupils, and leads from there to its
 * pupils, a new sheet, its documents and its options. The head and « Élèves » open the same class
 * page; « Documents » opens it at the documents. The options are reached by their button or a long
 * press, and the answer of the sheet decides whether the class is edited or deleted. The card
 * keeps no state of its own: everything comes from `entry`.
 */
import { EllipsisVertical, FilePlus, FolderOpen, Pencil, Trash2, UsersRound } from 'lucide';
import { useApp, type App } from '../../app';
import { classLevelOf } from '../../core/levels';
import { counted } from '../../core/numbers';
import { routes } from '../../routes';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { useRoute } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import { SheetAction } from '../../ui/SheetAction';
import { FittedText } from '../../ui/texts/FittedText';
import { useTap, type Tap } from '../../ui/useTap';
import {
  activeClassOf,
  classDisplayName,
  deleteClass,
  editClass,
  openClassDetail,
  pupilCountOf,
  type ClassEntry,
} from '../schools';
import css from './ClassCard.module.css';

/** The active class: what it is, and the ways into it. */
export function ClassCard({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  const name = classDisplayName(entry);
  // Without a known level, the badge shows the first three characters of the name: « Petite
  // section » gives « Pet ».
  const level = classLevelOf(entry.record);
  const open = useTap(() => openClassDetail(app, entry));
  // The options button takes this plain function, because `ClassActionButton` wraps its action in
  // `useTap` itself. The long press has no such button around it and needs the wrapped one below.
  const askOptions = () => openClassOptions(app, entry);
  const options = useTap(askOptions);
  return (
    <section
      className={css.card}
      // A long press, on a phone.
      onContextMenu={(event) => {
        // Keeps the browser's own menu from opening over the sheet.
        event.preventDefault();
        options?.(event);
      }}
      data-testid="bandeau_classe"
    >
      <button type="button" className={`ink ${css.head}`} onClick={open}>
        <span className={css.badge}>
          <FittedText align="center">{level ?? name.slice(0, 3)}</FittedText>
        </span>
        <span className={css.texts}>
          <span className={css.caption}>CLASSE ACTIVE</span>
          <span className={css.name}>{name}</span>
          <span className={css.school}>{[entry.schoolName, entry.schoolYear].filter(Boolean).join(' · ')}</span>
        </span>
        <span className={css.pupils}>{counted(pupilCountOf(entry), 'élève')}</span>
      </button>
      <div className={css.actions}>
        <div className={css.ways}>
          <ClassActionButton
            primary
            icon={UsersRound}
            label="Élèves"
            hint="Voir les élèves"
            onTap={() => openClassDetail(app, entry)}
            testId="bouton_eleves"
          />

          <ClassActionButton
            icon={FilePlus}
            label="Fiche"
            hint="Préparer une fiche"
            onTap={() => app.navigator.open(routes.sheetPreparation, { schoolClass: activeClassOf(entry) })}
            testId="bouton_fiche"
          />

          <ClassActionButton
            icon={FolderOpen}
            label="Documents"
            hint="Documents de la classe"
            onTap={() => openClassDetail(app, entry, { documents: true })}
            testId="bouton_documents"
          />
        </div>
        <ClassActionButton
          icon={EllipsisVertical}
          hint="Modifier ou supprimer la classe"
          onTap={askOptions}
          testId="bouton_options_classe"
        />
      </div>
    </section>
  );
}

interface ClassActionProps {
  icon: Icon;
  /**
   * May be left out: the button then shows its icon alone.
   */
  label?: string;
  /**
   * The tooltip in every case, and the name read aloud where there is no label.
   */
  hint: string;
  onTap: Tap;
  primary?: boolean;
  testId: string;
}
/**
 * With a visible label no `aria-label` is set, so that the button is called by the word that is
 * seen on it. `useTap` is a hook, called here at each drawing without a condition.
 */
const ClassActionButton = ({ icon, label, hint, onTap, primary, testId }: ClassActionProps) => (
  <button
    type="button"
    className={`ink ${css.action}`}
    title={hint}
    aria-label={label ? undefined : hint}
    data-primary={primary}
    onClick={useTap(onTap)}
    data-testid={testId}
  >
    <AppIcon icon={icon} size={18} />
    {label && <span>{label}</span>}
  </button>
);

/**
 * Waits for the sheet before it starts the edit or the deletion. A sheet closed without a choice
 * matches neither answer, and nothing happens.
 */
async function openClassOptions(app: App, entry: ClassEntry): Promise<void> {
  const chosen = await app.navigator.show<'modifier' | 'supprimer'>(<ClassOptionsSheet />);
  if (chosen === 'modifier') await editClass(app, entry);
  if (chosen === 'supprimer') await deleteClass(app, entry);
}

/**
 * Only gives back the choice and does nothing to the class itself. The two words must stay the
 * same as those compared in `openClassOptions`.
 */
function ClassOptionsSheet() {
  const { close } = useRoute();
  return (
    <Sheet label="Modifier ou supprimer la classe">
      <SheetAction icon={Pencil} label="Modifier la classe" onTap={() => close('modifier')} />
      <SheetAction danger icon={Trash2} label="Supprimer la classe" onTap={() => close('supprimer')} />
    </Sheet>
  );
}
