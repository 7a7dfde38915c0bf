/*
 * Edits a draft of one member, held in local state, and hands it back in several ways. While the
 * screen is open, the draft goes to onEdit after a pause of 500 ms; on leaving, the back answer or
 * the save button gives the same draft. Signatures come from a separate pad, and replacing or
 * erasing one can be undone, even after this screen has closed.
 */
import { Eraser, Phone, Save, School, Signature as SignatureIcon, UserRound } from 'lucide';
import { dequal } from 'dequal/lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { useApp } from '../../../app';
import type { BureauMember } from '../../../core/committees';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { PhoneField } from '../../../ui/fields/PhoneField';
import { TextField } from '../../../ui/fields/TextField';
import { useBackAnswer, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { SignaturePreview } from '../../../ui/signature/SignaturePreview';
import { TextButton } from '../../../ui/TextButton';

import { bearsOtherSignature } from '../bureau/bureau';
import css from './BureauMemberScreen.module.css';

interface BureauMemberScreenProps {
  member: BureauMember;
  /**
   * When false, the class field is hidden and the draft's class is emptied, whatever the member
   * had before.
   */
  showsClass: boolean;
  /** Changes the member that is kept, while the screen is open too: the phone may end the application before it is left. */
  onEdit?: (edit: (kept: BureauMember) => BureauMember) => unknown;
}

/** One member's name, contact and signature. However it is left, it answers the member as it stands. */
export default function BureauMemberScreen({ member, showsClass, onEdit }: BureauMemberScreenProps) {
  const { navigator, platform } = useApp();
  const { close, showTimedMessage } = useRoute();
  // These states read the member only at first render, so a draft saved through onEdit does not
  // come back to overwrite what is being typed.
  const [nom, setName] = useState(member.nom);
  const [classe, setClass] = useState(member.classe);
  const [contact, setContact] = useState(member.contact);
  const [signature, setSignature] = useState(member.signature);
  // Rebuilt at each render from the fields; whatever has no field here, such as the function, is
  // carried over from the member.
  const edited: BureauMember = {
    ...{ ...member, signature, nom: nom.trim(), contact: contact.trim() },
    classe: showsClass ? classe.trim() : '',
  };
  // Given anew at each render, so going back answers the latest draft.
  useBackAnswer(edited);
  // An effect event reads the latest draft when the timer ends, without having to be a dependency
  // of the effect that starts it.
  const keep = useEffectEvent(() => {
    // that of the one before goes, and is told once this is left
    onEdit?.(() => (bearsOtherSignature(member, edited) ? { ...edited, signature: undefined } : edited));
  });
  // The draft is a new object at each render; as text it changes only when its content does, so an
  // unrelated render does not restart the wait.
  const written = JSON.stringify(edited);
  // The clock's return value is the effect's cleanup, so a new change replaces the waiting save:
  // changes at 0 and 300 ms lead to one save at 800 ms. A save still waiting when the screen
  // closes is dropped, and the answer carries the draft instead.
  useEffect(() => platform.clock.after(500, () => keep()), [platform, written]);
  const replaceSignature = (next: BureauMember['signature'], text: string) => {
    setSignature(next);
    // This is still the signature from before the call, since setting state does not alter the
    // current render's value. Without an earlier signature there is nothing to restore, so no
    // message is shown.
    if (!signature) return;
    // who has signed since stays; the screen may be closed by then
    const before = (since: BureauMember['signature']) => (dequal(since, next) ? signature : since);
    // Restores the draft and the kept member separately: the first serves an open screen, the
    // second still works through onEdit once it has closed.
    const putBack = () => {
      setSignature(before);
      return onEdit?.((kept) => ({ ...kept, signature: before(kept.signature) }));
    };
    showTimedMessage(text, { label: 'Annuler', run: putBack });
  };

  const sign = async () => {
    // Gives "Président — KONÉ", or just the function, without a dash, while the name is empty.
    const title = [member.fonction, edited.nom].filter(Boolean).join(' — ');
    const signed = await navigator.open(routes.signaturePad, { title });
    // A pad left without a signature changes nothing.
    if (signed) replaceSignature(signed, 'Signature remplacée.');
  };
  // The contact is filtered as it is typed: digits, spaces, "+" and "/" remain, up to 40
  // characters. For example, "07-08 a" becomes "0708 ".
  return (
    <Page header={<ScreenHeader title={member.fonction} />}>
      <SurfaceCard>
        <div className={css.fields}>
          <TextField
            outlined
            label="Nom et prénoms"
            icon={UserRound}
            capitals="characters"
            value={nom}
            onChange={setName}
            testId="membre_nom"
          />
          {showsClass && (
            <TextField
              outlined
              label="Classe"
              icon={School}
              hint="Ex. CM2 A"
              capitals="characters"
              value={classe}
              onChange={setClass}
              testId="membre_classe"
            />
          )}
          <PhoneField
            outlined
            label="Contact"
            icon={Phone}
            hint={showsClass ? 'Contact du parent (facultatif)' : 'Ex. 07 00 00 00 00'}
            value={contact}
            onChange={(typed) => setContact(typed.replace(/[^0-9 +/]/g, '').slice(0, 40))}
            testId="membre_contact"
          />
        </div>
      </SurfaceCard>
      <SectionCard title="Signature">
        <div className={css.signature}>
          {signature ? (
            <SignaturePreview signature={signature} width={220} />
          ) : (
            <p className="body-text">Pas encore de signature.</p>
          )}
          <div className={css.buttons}>
            <TextButton
              look="outlined"
              icon={SignatureIcon}
              label={signature ? 'Signer à nouveau' : 'Signer'}
              onTap={sign}
            />
            {signature && (
              <TextButton
                icon={Eraser}
                label="Effacer"
                onTap={() => replaceSignature(undefined, 'Signature effacée.')}
              />
            )}
          </div>
        </div>
      </SectionCard>
      <BigButton icon={Save} label="Enregistrer" onTap={() => close(edited)} testId="membre_enregistrer" />
    </Page>
  );
}
