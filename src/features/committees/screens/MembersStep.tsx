import { Send } from 'lucide';
import { Fragment, useState } from 'react';
import { DirectorApi } from '../../../api/directorApi';
import { useApp } from '../../../app';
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
import { completenessLine, sectionTitle, sendingQuestion } from '../bureau/wording';
import { BureauMemberRow } from './BureauMemberRow';
import css from './BureauScreen.module.css';
import type { BureauStepProps } from './BureauScreen';

export function MembersStep({ committee, year, bureau, change, onOther }: BureauStepProps) {
  const { navigator } = useApp();
  const [isSending, send] = useSending({ committee, year, bureau });
  if (bureau.length === 0)
    return (
      <NoticeCard
        tone="neutre"
        message="Aucune fonction choisie. Commencez par l'étape 1 : les fonctions du bureau."
        action={<TextButton label="Choisir les fonctions" onTap={onOther} />}
      />
    );
  const edit = async (member: BureauMember) => {
    const showsClass = member.categorie === 'eleve' && committee !== 'meres_filles';
    const onEdit = (changed: (kept: BureauMember) => BureauMember) =>
      change((before) => withEditedMember(before, member.id, changed));
    const edited = await navigator.open(routes.bureauMember, { member, showsClass, onEdit });
    if (edited) await onEdit(() => edited);
    if (!edited || !bearsOtherSignature(member, edited)) return;
    const question = {
      title: `Effacer la signature de ${member.nom} ?`,
      text: `« ${member.fonction} » est maintenant ${edited.nom}, qui n'a pas signé.`,
      ...{ yes: 'Effacer', no: 'Garder', danger: true },
    };
    if (await confirm(navigator, question)) await onEdit((kept) => ({ ...kept, signature: undefined }));
  };
  return (
    <>
      <p className="body-text">{completenessLine(bureau)}</p>
      {categories.map((category) => {
        const members = membersOfCategory(bureau, category);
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
        label={isSending ? 'Envoi en cours…' : 'Envoyer au directeur'}
        busy={isSending}
        onTap={send}
        testId="bureau_envoyer"
      />
      <p className={css.note}>
        Le bureau reste sur ce téléphone tant que vous ne l'envoyez pas. Un nouvel envoi remplace le précédent.
      </p>
    </>
  );
}

const categories = ['eleve', 'parent', 'encadreur'] as const;

/** Who is not complete yet keeps nothing from being sent. */
function useSending({ committee, year, bureau }: Pick<BureauStepProps, 'committee' | 'year' | 'bureau'>) {
  const app = useApp();
  const { requests } = app;
  const route = useRoute();
  const { navigator, showTimedMessage } = route;
  const [isSending, setSending] = useState(false);
  const send = async () => {
    const { direction, classId } = await receivingDirection(app, { schoolYear: year });
    const text = sendingQuestion(committees[committee].label, year, bureau, direction);
    if (!(await confirm(navigator, { title: 'Envoyer au directeur ?', text, yes: 'Envoyer' }))) return;
    setSending(true);
    try {
      const { etablissement } = await new DirectorApi(requests).sendToDirection({
        ...{ type: 'BUREAU', activite: committee, annee_scolaire: year, classroom_id: classId },
        contenu: bureauToDirectionContent(bureau),
      });
      showTimedMessage(`Bureau envoyé à ${etablissement || 'la direction'}.`);
    } catch (failure) {
      tellNotSent(app, route, failure);
    } finally {
      setSending(false);
    }
  };
  return [isSending, send] as const;
}
