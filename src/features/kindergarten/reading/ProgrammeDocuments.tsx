import { BookOpen } from 'lucide';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { DraggableSheet } from '../../../ui/DraggableSheet';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { KindergartenReferential } from '../programme/programme';
import { isCanonicalDocument } from './programmeTexts';
import css from './reading.module.css';

/** The documents from which the programme is drawn. */
export const ProgrammeDocuments = ({ programme }: { programme: KindergartenReferential }) => (
  <DraggableSheet title="Documents du programme" restsAt={[0.25, 0.8, 1]} opensAt={0.8}>
    <div className={css.documents}>
      <ul className={css.rows}>
        {programme.documents.referentiel.inventaire?.documents?.filter(isCanonicalDocument).map(({ id, titre }) => (
          <li key={id} className={css.document}>
            <AppIcon icon={BookOpen} size={22} />
            <span className="emphasis">{frenchSpaces(titre)}</span>
          </li>
        ))}
      </ul>
      <NoteBox text="Les fiches, la répartition et le bilan sont rédigés à partir de ces documents. Le matériel (images, objets, comptines) est à réunir par l'enseignant." />
    </div>
  </DraggableSheet>
);
