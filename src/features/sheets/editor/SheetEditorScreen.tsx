import { Check, Eye, Lock, Undo2 } from 'lucide';
import { useRoute } from '../../../ui/navigator';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { cellText } from '../model/cellText';
import type { SheetDraft } from '../model/draft';
import { placeOfCell } from '../model/navigation';
import { headerOf, isModelB, mapsOf } from '../model/sheet';
import { useStructure } from '../page/pageContext';
import { CellField } from './CellField';
import { SheetDateField } from './SheetDateField';
import { ProcedureEditor } from './ProcedureEditor';
import css from './SheetEditorScreen.module.css';
import { AppIcon } from '../../../ui/icons/AppIcon';

export interface SheetEditorGiven {
  draft: SheetDraft;
  /** Whole lines may be moved. */
  canReorder: boolean;
  /** Called as the page closes, where the sheet shall be validated. */
  onValidate: () => void;
}

/** Every cell of a sheet as a form, with the order of its lines. */
export default function SheetEditorScreen({ draft, canReorder, onValidate }: SheetEditorGiven) {
  const { close, showTimedMessage } = useRoute();
  useStructure(draft);
  const { sheet, model } = draft;
  const undoLabel = model.undoLabel;
  const undo = () => {
    draft.undo();
    showTimedMessage('Déplacement annulé.');
  };
  const validate = () => {
    close();
    onValidate();
  };
  const skills = mapsOf(sheet['habiletes_contenus']);
  const situations = model.initialOrder
    .map((row) => `der.${row}.situation`)
    .filter((cell) => draft.text(cell) !== undefined && placeOfCell(draft, cell) !== undefined);
  return (
    <Page
      header={
        <ScreenHeader
          title="Modifier la fiche"
          actions={
            <IconButton
              icon={Undo2}
              label={undoLabel ? `Annuler : ${undoLabel}` : 'Aucun déplacement à annuler'}
              onTap={undoLabel ? undo : undefined}
            />
          }
        />
      }
    >
      <HeaderCard draft={draft} />
      {skills.length > 0 && (
        <SectionCard title={isModelB(sheet) ? 'Contenus' : 'Habiletés et contenus'}>
          {skills.map(([index]) => (
            <div key={index} className={css.fields}>
              <CellField draft={draft} cell={`hab.${index}.habilete`} />
              <CellField draft={draft} cell={`hab.${index}.contenu`} lines={4} />
            </div>
          ))}
        </SectionCard>
      )}
      {situations.length > 0 && (
        <SectionCard title="Situation d'apprentissage">
          <div className={css.fields}>
            {situations.map((cell) => (
              <CellField key={cell} draft={draft} cell={cell} label="Situation" lines={6} />
            ))}
          </div>
        </SectionCard>
      )}
      <ProcedureEditor draft={draft} canReorder={canReorder} />
      <BigButton icon={Check} label="Valider la fiche" onTap={validate} />
      <BigButton secondary icon={Eye} label="Revenir à l'aperçu" onTap={() => close()} />
    </Page>
  );
}

const headerFields = [
  'Competence',
  'Theme',
  'Position',
  'Seance',
  'Support',
  'Documents',
  'Materiels',
  'Duree',
  'Semaine',
];

function HeaderCard({ draft }: { draft: SheetDraft }) {
  const { sheet, session } = draft;
  const header = headerOf(sheet);
  const hasDate = draft.text('en_tete.Date') !== undefined;
  const fixed = {
    Classe: sheet['niveau'],
    ...(!hasDate && { Date: header['Date'] }),
    'N° de fiche': header['NumeroFiche'],
  };
  return (
    <SectionCard title="En-tête">
      <div className={css.fields}>
        {Object.entries(fixed).map(([label, value]) => {
          const text = cellText(value) || '—';
          return (
            <p key={label} className={css.fixed} title={`${label} : ${text}, non modifiable`}>
              <AppIcon icon={Lock} size={16} />
              <span>
                <b>{label} : </b>
                {text}
              </span>
            </p>
          );
        })}
        {hasDate && <SheetDateField draft={draft} cell="en_tete.Date" />}
        {headerFields.map((field) => (
          <CellField
            key={field}
            draft={draft}
            cell={`en_tete.${field}`}
            label={field === 'Seance' && session ? `Séance ${session}` : undefined}
          />
        ))}
      </div>
    </SectionCard>
  );
}
