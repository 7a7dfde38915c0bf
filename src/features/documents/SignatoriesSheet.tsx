/*
 * Asks which people sign a document and remembers the answer for each kind of document.
 * `askDocumentSignatures` gathers the names and the roles ticked last time, shows the sheet, and
 * stores the roles of what it answers. The sheet holds just the set of ticked roles; the
 * signatories, their titles and the warning about missing names are derived from it on each
 * render.
 */
import { FileCheck } from 'lucide';
import { useState } from 'react';
import type { App } from '../../app';
import {
  chosenSignatories,
  nameOfRole,
  signatoryRoles,
  signatoryTitle,
  type Signatory,
  type SignatoryRole,
  type SigningPeople,
} from '../../documents/signatories';
import { BigButton } from '../../ui/BigButton';
import { NoteBox } from '../../ui/cards/NoteBox';
import { CheckRow } from '../../ui/choices/CheckRow';
import { useRoute } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import { teacherOfClass } from '../direction';
import { isSignatureChosen, loadSignatureChoice, saveSignatureChoice, type SignatureKind } from './signatureChoice';
import css from './SignatoriesSheet.module.css';

interface AskedSignatures {
  /**
   * Also selects where the choice is stored, so ticking for one kind leaves the others as they
   * were.
   */
  readonly kind: SignatureKind;
  /** Whose paper it is. */
  readonly classId: string | undefined;
  readonly note?: string | undefined;
  /** As the teacher has named them for this document, in place of the profile. */
  readonly people?: SigningPeople | undefined;
  /** One after the other is made: who signed the last one signs this one too. */
  readonly asksOnce?: boolean | undefined;
}

/** Who signs the document, in order; nothing where the teacher left without making it. An empty list is an answer. */
export async function askDocumentSignatures(
  app: App,
  { kind, classId, note, people: named, asksOnce }: AskedSignatures,
): Promise<readonly Signatory[] | undefined> {
  const { preferences } = app.platform;
  // People given by the caller win outright over the profile; the two are not merged.
  const people = named ?? (await teacherOfClass(app, classId));
  const ticked = loadSignatureChoice(preferences, kind);
  // Both conditions count: the first document of a series still asks when nothing was stored for
  // its kind. A stored empty list counts as chosen, so nobody signs and no sheet appears.
  if (asksOnce && isSignatureChosen(preferences, kind)) return chosenSignatories(ticked, people);
  const signatories = await app.navigator.show<readonly Signatory[]>(
    <SignatoriesSheet {...{ people, ticked, note }} />,
  );
  // An empty array is truthy, so "nobody signs" is stored too. Leaving the sheet gives undefined
  // and keeps the former choice.
  if (signatories) saveSignatureChoice(preferences, kind, new Set(signatories.map(({ role }) => role)));
  return signatories;
}

interface SignatoriesSheetProps {
  people: SigningPeople;
  ticked: ReadonlySet<SignatoryRole>;
  note?: string | undefined;
}

function SignatoriesSheet({ people, ticked, note }: SignatoriesSheetProps) {
  const { close } = useRoute();
  const [roles, setRoles] = useState(ticked);
  // Builds a new set each time: `ticked` is read-only, and React would skip the render if it were
  // given the same set again.
  const tick = (role: SignatoryRole, on: boolean) =>
    setRoles(new Set(on ? [...roles, role] : [...roles].filter((other) => other !== role)));
  const signatories = chosenSignatories(roles, people);
  // Missing names only warn. These signatories are still part of the answer, with a line left to
  // fill in by hand.
  const nameless = signatories.filter(({ name }) => !name).map(({ title }) => title);
  return (
    <Sheet title="Signatures du document">
      <p className={css.text}>
        Cochez les personnes qui signeront. Un espace est prévu pour chaque signature. Votre choix est retenu pour la
        prochaine fois.
      </p>
      {signatoryRoles.map((role) => (
        <CheckRow
          key={role}
          checked={roles.has(role)}
          onChange={(on) => tick(role, on)}
          label={signatoryTitle(role, people)}
          subtitle={nameOfRole(role, people) || <em className={css.missing}>Nom absent du profil</em>}
          testId={`signataire_${role}`}
        />
      ))}
      {note && <p className={css.text}>{note}</p>}
      {nameless.length > 0 && (
        <div data-testid="avertissement_noms_manquants">
          <NoteBox
            warning
            text={`Nom non renseigné dans « Mon profil » : ${nameless.join(', ')}. La ligne restera vide pour l'écrire à la main.`}
          />
        </div>
      )}
      <BigButton
        icon={FileCheck}
        label="Générer le document"
        onTap={() => close(signatories)}
        testId="generer_avec_signataires"
      />
    </Sheet>
  );
}
