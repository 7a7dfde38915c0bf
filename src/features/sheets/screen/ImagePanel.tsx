/*
 * Lets the teacher choose whether pictures are shown or described, and their common size. It holds
 * no state: the values come from `images`, and each choice goes up through onChange. The size
 * labels and options are exported because the panel for a single picture offers the same ones.
 */
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import type { ImageSize } from '../model/sheet';
import css from './ImagePanel.module.css';
import type { ImageChoices } from './imageChoices';

/**
 * The Record type demands a label for each ImageSize, so a size added to the type fails to compile
 * until it is named here.
 */
export const sizeLabels: Readonly<Record<ImageSize, string>> = {
  petite: 'Petite',
  moyenne: 'Moyenne',
  grande: 'Grande',
};
/**
 * This list fixes the order on screen. It is written out by hand, so a new size must be added here
 * too before it can be chosen.
 */
export const sizeOptions = (['petite', 'moyenne', 'grande'] as const).map((value) => ({
  value,
  label: sizeLabels[value],
}));
const shownOptions = [
  { value: true, label: 'Afficher' },
  { value: false, label: 'Décrire' },
];

interface ImagePanelProps {
  images: ImageChoices;
  /**
   * Receives just the property that changed; the receiver has to merge it with the others.
   */
  onChange: (change: Partial<ImageChoices>) => void;
}

/** How the pictures of the whole sheet are shown. */
export const ImagePanel = ({ images, onChange }: ImagePanelProps) => (
  <>
    <SectionCard title="Images">
      <SegmentedChoice
        label="Images"
        options={shownOptions}
        value={images.shown}
        onChange={(shown) => onChange({ shown })}
      />
      <p className={`body-text ${css.note}`}>
        Décrire&nbsp;: l'image de la situation et les dessins du livre sont remplacés par une phrase. Les diagrammes et
        les tableaux restent toujours affichés.
      </p>
    </SectionCard>
    <SectionCard title="Taille des images">
      <SegmentedChoice
        label="Taille des images"
        options={sizeOptions}
        value={images.size}
        onChange={(size) => onChange({ size })}
      />
      <p className={`body-text ${css.note}`}>
        S'applique à toutes les images de la fiche, sauf la situation d'apprentissage. Touchez une image pour régler sa
        taille seule.
      </p>
    </SectionCard>
  </>
);
