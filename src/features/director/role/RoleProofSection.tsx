/*
 * Lets someone choose between two proofs, a photo of the nomination notice or an adviser to call,
 * and shows the fields of the chosen one. The section holds no values: they come in through
 * `entry` and `address`, and each edit goes out through `onChange` as a partial change. A photo is
 * picked, reduced and only then handed on.
 */
import { Camera, Image } from 'lucide';
import { useApp } from '../../../app';
import type { PickedFile } from '../../../platform/platform';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { RadioRows } from '../../../ui/choices/RadioRows';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import css from './role.module.css';
import type { RoleProofEntry, RoleProofKind } from './roleProof';

/**
 * The values are those of `RoleProofKind`, which also picks the payload and the text for a missing
 * proof.
 */
const kinds = [
  { value: 'avisNomination', label: 'Photo de mon avis de nomination', testId: 'preuve_avis' },
  { value: 'conseiller', label: 'Mon conseiller pédagogique peut confirmer', testId: 'preuve_conseiller' },
] as const;

interface RoleProofSectionProps {
  entry: RoleProofEntry;
  /** Of the photo. */
  address: string | undefined;
  /**
   * Gets just the field that changed, and the owner must keep the others. Changing the kind thus
   * leaves a photo or an adviser already entered in place, ready if the choice is changed back.
   */
  onChange: (change: Partial<RoleProofEntry>) => void;
}

/** The choice of a proof, and what it is made of. */
export function RoleProofSection({ entry, address, onChange }: RoleProofSectionProps) {
  return (
    <SectionCard
      title="Preuve de votre fonction (obligatoire)"
      subtitle="Choisissez l'une des deux preuves : elle permet au concepteur de vérifier votre demande."
    >
      <RadioRows<RoleProofKind>
        label="Preuve de votre fonction"
        options={kinds}
        value={entry.kind}
        onChange={(kind) => onChange({ kind })}
      />
      {entry.kind === 'avisNomination' ? (
        <NoticePhoto address={address} onPhoto={(photo) => onChange({ photo })} />
      ) : (
        <div className={css.fields}>
          <TextField
            label="Nom et prénoms du conseiller pédagogique"
            capitals="characters"
            value={entry.adviserName}
            onChange={(adviserName) => onChange({ adviserName })}
            testId="preuve_cp_nom"
          />
          <TextField
            label="Son numéro de téléphone"
            keyboard="tel"
            value={entry.adviserPhone}
            onChange={(adviserPhone) => onChange({ adviserPhone })}
            testId="preuve_cp_contact"
          />
          <p className="body-text">
            Le concepteur appellera votre conseiller pédagogique pour confirmer que vous dirigez cette école.
          </p>
        </div>
      )}
    </SectionCard>
  );
}

/**
 * Limits for the picture before it is handed on: the bytes are later sent as base64, which makes
 * them a third longer, so 600 000 bytes become 800 000 characters.
 */
const largest = { width: 1800, height: 1800, quality: 75 };

interface NoticePhotoProps {
  /**
   * Where the chosen photo can be displayed from; without it there is no preview and the camera
   * button says `Prendre` instead of `Reprendre`.
   */
  address: string | undefined;
  onPhoto: (photo: PickedFile) => void;
}
function NoticePhoto({ address, onPhoto }: NoticePhotoProps) {
  const { pickers, pictures } = useApp().platform;
  const { showTimedMessage } = useRoute();
  // Returns a handler for one source, so both buttons share the same steps and the same failure
  // message.
  const pick = (from: 'camera' | 'gallery') => async () => {
    try {
      const picked = await pickers.image(from, 'rear');
      // Nothing was picked: an earlier photo stays, and no message appears.
      if (!picked) return;
      // `onPhoto` runs only once the reduction has succeeded, so a picture that can't be reduced
      // does not replace the earlier one.
      onPhoto(await pictures.reduce(picked, largest));
    } catch (failure) {
      // Reached from the picker as well as from the reduction; the person sees one plain message
      // and the cause goes to the console.
      console.warn(failure);
      showTimedMessage("La photo n'a pas pu être prise.");
    }
  };
  return (
    <div className={css.fields}>
      {address && <img className={css.photo} src={address} alt="Votre avis de nomination" />}
      <div className={css.buttons}>
        <TextButton
          look="outlined"
          icon={Camera}
          label={address ? 'Reprendre la photo' : 'Prendre la photo'}
          onTap={pick('camera')}
          testId="preuve_photo_camera"
        />
        <TextButton look="outlined" icon={Image} label="Choisir dans la galerie" onTap={pick('gallery')} />
      </div>
      <p className="body-text">
        La photo doit être lisible (nom, école, signature). Elle est supprimée après la vérification.
      </p>
    </div>
  );
}
