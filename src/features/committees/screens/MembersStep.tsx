/*
 * Lists the bureau's members by category, opens them for editing and sends the whole bureau to the
 * school's direction. Edits reach the stored bureau through the change function, both while the
 * member screen is open and once more when it is left. Sending is a separate course: it looks up
 * earlier sends, asks for confirmation, then posts the bureau. An empty bureau shows a notice that
 * leads back to the functions.
 */
import { Send } from 'lucide';
import { Fragment, useState } from 'react';
import { DirectorApi } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { dayOf } from '../../../core/clock';
import { committees, type BureauMember } from '../../../core/committees';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { confirm } from '../../../ui/ConfirmDialog';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { receivingDirection, tellNotSent } from '../../direction';
import { bearsOtherSignature, membersOfCategory, withEditedMember } from '../bureau/bureau';
import { bureauToDirectionContent } from '../bureau/storedBureau';
import { completenessLine, replacedTexts, replacingQuestion, sectionTitle, sendingQuestion } from '../bureau/wording';
import { BureauMemberRow } from './BureauMemberRow';
import css from './BureauScreen.module.css';
import type { BureauStepProps } from './BureauScreen';

export function MembersStep({ committee, year, bureau, change, onOther }: BureauStepProps) {
  const { navigator } = useApp();
  const { showTimedMessage } = useRoute();
  // Called before the early return below, because React needs the same hooks in the same order at
  // each render.
  const [underWay, send] = useSending({ committee, year, bureau });
  if (bureau.length === 0)
    return (
      <NoticeCard
        tone="neutre"
        message="Aucune fonction choisie. Commencez par l'étape 1 : les fonctions du bureau."
        action={<TextButton label="Choisir les fonctions" onTap={onOther} />}
      />
    );
  const edit = async (member: BureauMember) => {
    // Only pupils have a class, and not in the "meres_filles" committee.
    const showsClass = member.categorie === 'eleve' && committee !== 'meres_filles';
    // Finds the member by id in the bureau as it is at that moment, so it still works when called
    // later, from the open screen or from an undo.
    const onEdit = (changed: (kept: BureauMember) => BureauMember) =>
      change((before) => withEditedMember(before, member.id, changed));
    const edited = await navigator.open(routes.bureauMember, { member, showsClass, onEdit });
    if (!edited) return;
    // Compared with the member as it was when tapped, not with the versions saved since.
    const isOthers = bearsOtherSignature(member, edited);
    // Saved again on return because the member screen waits 500 ms before it saves, so the last
    // keystrokes may not have been kept yet. A signature that belongs to someone else is dropped
    // here as well.
    await onEdit(() => (isOthers ? { ...edited, signature: undefined } : edited));
    const replaced = replacedTexts(member, edited);
    // No text means nothing worth undoing was replaced, and no message appears.
    if (!replaced) return;
    const { text, undone } = replaced;
    // Puts back the entire member from before the screen was opened, signature included, and not
    // just the replaced field.
    const run = () => onEdit(() => member);
    showTimedMessage(isOthers ? `${text} La signature est effacée.` : text, { label: 'Annuler', run, undone });
  };
  return (
    <>
      <p className="body-text">{completenessLine(bureau)}</p>
      {categories.map((category) => {
        const members = membersOfCategory(bureau, category);
        // A category without members gives false, which React does not draw, so its card is left
        // out.
        return (
          members.length > 0 && (
            <SectionCard key={category} title={sectionTitle(category, committee)}>
              {members.map((member, place) => (
                <Fragment key={member.id}>
                  {place > 0 && <hr className={css.line} />}
                  <BureauMemberRow member={member} onTap={() => edit(member)} />
                </Fragment>
              ))}
            </SectionCard>
          )
        );
      })}
      <BigButton
        icon={Send}
        label={underWay ?? 'Envoyer au directeur'}
        busy={!!underWay}
        onTap={send}
        testId="bureau_envoyer"
      />
      <p className={css.note}>
        Le bureau reste sur ce téléphone tant que vous ne l'envoyez pas. Un nouvel envoi remplace le précédent.
      </p>
    </>
  );
}

/**
 * Sets the order of the cards on the screen.
 */
const categories = ['eleve', 'parent', 'encadreur'] as const;

/** Who is not complete yet keeps nothing from being sent. */
function useSending({ committee, year, bureau }: Pick<BureauStepProps, 'committee' | 'year' | 'bureau'>) {
  const app = useApp();
  const api = new DirectorApi(app.requests);
  const route = useRoute();
  const { navigator, showTimedMessage } = route;
  // One value does two jobs: it is the button's label while sending and, by being set, the sign
  // that it is busy. Undefined means idle.
  const [underWay, setUnderWay] = useState<string>();
  const { label } = committees[committee];
  const send = async () => {
    setUnderWay('Vérification…');
    try {
      const { envois = [] } = await api.fetchMySends({ nom: '', matricule: '' });
      // Looks for an earlier send of this same committee and year. Without one, the empty object
      // leaves both values undefined and leads to the plain question.
      const { envoye_le: sent, ici } =
        envois.find((one) => one.type === 'BUREAU' && one.activite === committee && one.annee_scolaire === year) ?? {};
      const { direction, classId } = await receivingDirection(app, { schoolYear: year });
      // The replacement question needs a send date and an unset "ici"; in the other cases the
      // ordinary question names the direction.
      const question =
        sent && !ici
          ? {
              title: 'Remplacer le bureau déjà envoyé ?',
              text: replacingQuestion(label, year, bureau, dayOf(new Date(sent))),
              ...{ yes: 'Remplacer', danger: true },
            }
          : {
              title: 'Envoyer au directeur ?',
              text: sendingQuestion(label, year, bureau, direction),
              yes: 'Envoyer',
            };
      // The lookups take time, so the question is asked only if this screen is still open. Leaving
      // or refusing returns here, and the finally block still resets the button.
      if (!navigator.isOpen(route.id) || !(await confirm(navigator, question))) return;
      setUnderWay('Envoi en cours…');
      const { etablissement } = await api.sendToDirection({
        ...{ type: 'BUREAU', activite: committee, annee_scolaire: year, classroom_id: classId },
        contenu: bureauToDirectionContent(bureau),
      });
      showTimedMessage(`Bureau envoyé à ${etablissement || 'la direction'}.`);
    } catch (failure) {
      // Also reached when a lookup fails, before anything has been sent.
      tellNotSent(app, route, failure);
    } finally {
      // Runs after success, refusal and failure alike; without it the button would stay busy.
      setUnderWay(undefined);
    }
  };
  return [underWay, send] as const;
}
