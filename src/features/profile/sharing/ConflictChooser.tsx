/*
 * Shows the fields on which phone and account disagree and records the teacher's choice for each.
 * A chosen field leaves the local list, and the empty list closes the surrounding dialog. For the
 * school, taking the account's name also changes the school of the classes.
 */
import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { activeSchool, schoolsMatchingName } from '../../schools';
import { linkSchool } from '../saveProfileForm';
import type { SharedKey } from '../../../data/teacherProfile';
import css from './ConflictChooser.module.css';
import type { Choice } from './mergeProfiles';
import { profileSharing, type PendingConflict } from './profileSharing';

/** Field by field; the last choice closes the dialog that it stands in. */
export function ConflictChooser({ conflicts }: { conflicts: readonly PendingConflict[] }) {
  const app = useApp();
  const { close } = useRoute();
  // The prop only fills the list at the start. Conflicts that come up while the dialog is open
  // don't join it.
  const [left, setLeft] = useState(conflicts);
  useEffect(() => {
    if (left.length === 0) close();
  }, [left, close]);

  // The choice is recorded before its section goes. If recording fails, the section stays and the
  // teacher can choose again.
  const choose = async (conflict: PendingConflict, choice: Choice['choix']) => {
    const { fieldKey: key, administration } = conflict;
    await app.service(profileSharing).recordConflictChoice(conflict, choice);
    // Filters the latest list, not the one of this render, so two choices under way at once don't
    // bring each other back.
    setLeft((before) => before.filter((other) => other.fieldKey !== key));
    if (key !== 'ecole' || choice !== 'ADMINISTRATION') return;
    // The school of the classes takes the corrected name too, unless the teacher has another one of that name.
    const known = schoolsMatchingName(app.service(activeSchool).schools.value, administration);
    // With only `EPP 1` on the phone, the correction `EPP Plateau 1` renames it. Where a school of
    // that name exists already, it is linked without renaming. This may outlast the dialog, so it
    // uses nothing of the component's state.
    await linkSchool(app, administration, known.length === 0);
  };
  return (
    <div className={css.chooser}>
      <p>
        Votre compte a d'autres informations que ce téléphone : un autre téléphone ou le service client les a changées.
        Choisissez, pour chacune, la valeur à garder ici.
      </p>
      {left.map((conflict) => (
        <section key={conflict.fieldKey} className={css.conflict} data-testid={`conflit-${conflict.fieldKey}`}>
          <h3>{sharedFieldLabels[conflict.fieldKey]}</h3>
          <TextButton
            look="filled"
            label={`Garder ma saisie : ${conflict.telephone || '(vide)'}`}
            onTap={() => choose(conflict, 'TELEPHONE')}
          />
          <TextButton
            look="outlined"
            label={`Prendre celle du compte : ${conflict.administration || '(vide)'}`}
            onTap={() => choose(conflict, 'ADMINISTRATION')}
          />
        </section>
      ))}
    </div>
  );
}

/**
 * The record type demands a label for each shared key, so a key added to the profile does not
 * compile until it has one here.
 */
const sharedFieldLabels: Readonly<Record<SharedKey, string>> = {
  nom_prenoms: 'Nom et prénoms',
  ecole: 'École',
  classe_tenue: 'Classe tenue',
  annee_scolaire: 'Année scolaire',
  contact: 'Contact',
  iepp: 'IEPP',
  drena: 'DRENAET',
  secteur_pedagogique: 'Secteur pédagogique',
  directeur: 'Nom du directeur',
  conseiller_pedagogique: 'Conseiller pédagogique',
  inspecteur: 'Inspecteur',
};
