/*
 * Chooses which functions the bureau has, for pupils, parents and supervising teachers. Standard
 * pupil functions are check boxes, and the rest are lines with a remove button and a dialog to add
 * more. Nothing is held locally: boxes and lines are worked out from the bureau received, and
 * additions and removals go through the change function of the screen around it. A further button
 * leads to the members step.
 */
import type { BureauMember, MemberCategory } from '../../../core/committees';
import { ArrowRight, Plus, UserRound, X } from 'lucide';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { confirm } from '../../../ui/ConfirmDialog';
import { IconButton } from '../../../ui/IconButton';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { TextButton } from '../../../ui/TextButton';
import { membersOfCategory, standardFunctions, withAddedMember, withoutMember } from '../bureau/bureau';
import { lostWith, sectionTitle } from '../bureau/wording';
import { AddBureauEntryDialog, type AddedEntry } from './AddBureauEntryDialog';
import css from './BureauScreen.module.css';
import type { BureauStepProps } from './BureauScreen';

export function FunctionsStep({ committee, bureau, change, onOther }: BureauStepProps) {
  const { navigator, platform } = useApp();
  const add = (category: MemberCategory, fonction: string) =>
    change((before) => withAddedMember(before, category, fonction, platform.clock.now()));
  // Asks first only when something would be lost with the member; if there is no such text,
  // removal is immediate. Refusing the question leaves the bureau untouched.
  const remove = async (member: BureauMember) => {
    const text = lostWith(member);
    const title = `Retirer « ${member.fonction} » ?`;
    if (!text || (await confirm(navigator, { title, text, yes: 'Retirer', danger: true })))
      await change((before) => withoutMember(before, member.id));
  };
  // The dialog may be left without an answer, and its text is not trimmed, so both are dealt with
  // here before adding.
  const askAndAdd = async (category: MemberCategory) => {
    const fonction = await navigator.show<string>(<AddBureauEntryDialog {...entries[category]} />);
    if (fonction?.trim()) await add(category, fonction.trim());
  };
  const pupils = membersOfCategory(bureau, 'eleve');
  /** Of the first who has it; others have a line of their own. */
  const holders = new Map(pupils.toReversed().map((member) => [member.fonction, member]));
  // Keeps pupils with a function of their own making and further holders of a standard one. In the
  // example above, A is behind the check box and B gets a line.
  const others = pupils.filter(
    (member) => !standardFunctions.includes(member.fonction) || holders.get(member.fonction) !== member,
  );
  // Serves the three categories. For pupils it receives just those without a check box, otherwise
  // the same member would appear twice.
  const section = (category: MemberCategory, members: readonly BureauMember[]) => (
    <>
      {members.map((member) => (
        <div key={member.id} className={css.member}>
          <AppIcon icon={UserRound} size={22} colour="var(--accent)" />
          <span className={css.function}>
            <span className="emphasis">{member.fonction}</span>
            {member.nom && <span className="body-text">{member.nom}</span>}
          </span>
          <IconButton
            icon={X}
            label="Retirer"
            about={[member.fonction, member.nom].filter(Boolean).join(', ')}
            onTap={() => remove(member)}
          />
        </div>
      ))}
      <div>
        <TextButton icon={Plus} label={entries[category].row} onTap={() => askAndAdd(category)} />
      </div>
    </>
  );
  // The next button looks at the whole bureau, so a single parent or teacher is enough to go on,
  // even with no pupil function ticked.
  return (
    <>
      <SectionCard title={sectionTitle('eleve', committee)} subtitle="Cochez les fonctions de votre bureau.">
        {standardFunctions.map((fonction) => {
          // The box follows the bureau and ignores the value it is given on change, so it stays
          // ticked when removal is refused. It also stays ticked after A is removed if B holds the
          // same function, since B then becomes the first holder. A's name is shown under the box
          // only while there is such a second holder, to tell whom the box would remove.
          const holder = holders.get(fonction);
          return (
            <CheckRow
              key={fonction}
              label={fonction}
              subtitle={others.some((member) => member.fonction === fonction) && holder?.nom}
              checked={!!holder}
              onChange={() => void (holder ? remove(holder) : add('eleve', fonction))}
              testId={`fonction_${fonction}`}
            />
          );
        })}
        {section('eleve', others)}
      </SectionCard>
      <SectionCard title={sectionTitle('parent', committee)} subtitle="Facultatif : parents associés au bureau.">
        {section('parent', membersOfCategory(bureau, 'parent'))}
      </SectionCard>
      <SectionCard
        title={sectionTitle('encadreur', committee)}
        subtitle="Facultatif : enseignants qui encadrent l'activité."
      >
        {section('encadreur', membersOfCategory(bureau, 'encadreur'))}
      </SectionCard>
      <BigButton
        icon={ArrowRight}
        label="Suivant : renseigner les membres"
        unavailable={bureau.length === 0 && "Cochez d'abord une fonction du bureau."}
        onTap={onOther}
        testId="bureau_suivant"
      />
    </>
  );
}

/**
 * The row text labels the button, and the rest fills the dialog. Pupils start with an empty field,
 * so something must be typed or picked. The other two start with a text equal to their first
 * suggestion, which makes that chip selected and lets it be added straight away.
 */
const entries: Readonly<Record<MemberCategory, AddedEntry & { readonly row: string }>> = {
  eleve: {
    row: 'Ajouter une autre fonction',
    title: 'Autre fonction du bureau',
    initial: '',
    suggestions: [
      'Chargé(e) des sports',
      'Chargé(e) de la culture',
      'Chargé(e) de la salubrité',
      'Délégué(e) de classe',
    ],
  },
  parent: {
    row: 'Ajouter un parent',
    title: 'Ajouter un parent',
    initial: "Parent d'élève",
    suggestions: ["Parent d'élève", 'Parent conseiller', 'Représentant(e) du COGES', 'Représentant(e) des parents'],
  },
  encadreur: {
    row: 'Ajouter un enseignant encadreur',
    title: 'Ajouter un enseignant encadreur',
    initial: 'Enseignant(e) encadreur(e)',
    suggestions: ['Enseignant(e) encadreur(e)', "Directeur(trice) de l'école", 'Enseignant(e) conseiller(ère)'],
  },
};
