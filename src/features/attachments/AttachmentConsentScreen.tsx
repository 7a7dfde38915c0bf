/*
 * Builds and sends the request that attaches one of the teacher's classes to a school, from the
 * school's code, the name to show and an explicit agreement. The classes come from the backend, or
 * from the phone while that answer is late; the fields are local state that starts from the props
 * and the teacher's profile. On sending, a class that was just made goes to the backend first, and
 * the request follows with the version of the conditions displayed here. The attachment then still
 * waits for the direction to confirm it.
 */
import { askToLeave } from '../../ui/askToLeave';
import { useLeaveGuard } from '../../ui/navigator';
import { Link, Plus } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../api/directorApi';
import { useApp } from '../../app';
import { normalizeCivility } from '../../core/civility';
import { BigButton } from '../../ui/BigButton';
import { SectionCard } from '../../ui/cards/SectionCard';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { CheckRow } from '../../ui/choices/CheckRow';
import { Select } from '../../ui/fields/Select';
import { TextField } from '../../ui/fields/TextField';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { TextButton } from '../../ui/TextButton';
import { ErrorLine } from '../../ui/texts/ErrorLine';
import { directorStatus, NameFields, useSending, type Direction, type SharingConditions } from '../direction';
import { ScreenHelpButton } from '../help';
import { addClass } from '../schools';
import { teacherProfile } from '../../data/teacherProfile';
import { knownClasses, loadAttachableClasses, sendNewClass } from './attachableClasses';
import css from './attachments.module.css';

const help = {
  title: 'Rattacher ma classe au directeur',
  steps: [
    "Demandez au directeur le code de l'établissement.",
    "Dans l'Espace Directeur, touchez « Rattacher ma classe », saisissez le code et choisissez la classe à partager.",
    'Indiquez le nom montré à la direction, acceptez le partage, puis « Envoyer la demande ».',
    "La classe est partagée dès que le directeur confirme. Vous pouvez quitter l'établissement à tout moment (départ, mutation) ; l'historique est conservé.",
  ],
};

interface AttachClassScreenProps {
  /**
   * What the teacher reads before agreeing. Its version goes out with the request, so the
   * agreement names the text that was on screen.
   */
  conditions: SharingConditions;
  /** That of the school, where this phone made it. */
  code?: string | undefined;
  /** The class that is proposed. */
  classId?: string | undefined;
  /** Of a teacher who directs the school as well: its papers give her one name. */
  role?: Direction['role'] | undefined;
}

/** The teacher's request, with the agreement to what the direction will read. */
export default function AttachmentConsentScreen({
  conditions,
  code: known = '',
  classId: proposed,
  role,
}: AttachClassScreenProps) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  // Read without subscribing. It seeds the name and the civility, and useState keeps the first
  // seed, so a later change of the profile does not overwrite what is being typed.
  const profile = app.service(teacherProfile).currentTeacherProfile.value;
  // With || an empty name in the role falls back to the profile too, which ?? would not do.
  const ownName = role?.nom || profile.fullName;
  const ownCivility: string = normalizeCivility(role?.civilite || profile.civility);
  const {
    value: classes,
    failure: unread,
    asking,
    retry,
  } = useLoaded(() => loadAttachableClasses(app), {
    // Gives nothing until the wait counts as late, so the loading panel shows at first; after that
    // the phone's own classes can be chosen from.
    kept: (late) => (late ? knownClasses(app) : undefined),
    reasonOf: (failure) => `Impossible de charger vos classes : ${directorErrorText(failure)}`,
    tellsFailure: true,
  });
  // Holds the id and not the class itself, because each answer brings new objects. An id that the
  // current list lacks selects nothing, unless the list has exactly one class: that one is taken
  // without a tap.
  const [picked, setPicked] = useState(proposed);
  // the same class in another answer
  const chosen = classes?.find(({ classId }) => classId === picked) ?? (classes?.length === 1 ? classes[0] : undefined);
  const [code, setCode] = useState(known);
  const [civility, setCivility] = useState(ownCivility);
  const [name, setName] = useState(ownName);
  const [agreed, setAgreed] = useState(false);
  // Compared with the starting values, so a code handed in by the caller is not a change, and
  // retyping the original name clears the warning. The picked class and the agreement don't hold
  // the teacher back.
  const unsaved = code !== known || name !== ownName || civility !== ownCivility;
  useLeaveGuard(unsaved, () => askToLeave(app.navigator));

  const { sending, error, submit } = useSending([chosen?.classId, code, civility, name], async () => {
    // Must come before the request, which names the class by its backend id. It throws when a new
    // class can't be sent now, and then no request is made. The class is asserted because the
    // button stays unavailable without one.
    await sendNewClass(app, chosen!);
    // The default keeps the word undefined out of the sentence below when the answer has no school
    // name. The code and the name are trimmed here, while the fields keep what was typed.
    const { etablissement = '' } = await api.requestAttachment({
      code: code.trim(),
      school_id: chosen!.schoolId,
      classroom_id: chosen!.classId,
      nom_enseignant: name.trim(),
      civilite: civility,
      consentement_version: String(conditions.version ?? ''),
    });
    return `Demande envoyée à « ${etablissement} » : la direction doit la confirmer.`;
  });
  const create = async () => {
    // The list is asked for again only when addClass answers that there is something new;
    // otherwise the current one stays.
    if (await addClass(app)) void retry({ changed: true });
  };
  // The first condition not met, in the order of the form, or false when all are met; the button
  // takes it as its reason for being unavailable. With a class chosen and a code of two spaces,
  // trim leaves nothing, so the text asks for the code even if the agreement is missing too.
  const missing =
    (!chosen && 'Choisissez la classe à rattacher.') ||
    (!code.trim() && "Indiquez le code de l'établissement.") ||
    (!name.trim() && 'Indiquez votre nom.') ||
    (!agreed && "Acceptez d'abord le partage avec la direction.");
  // Waits only while there is neither a list nor a failure. When the classes could not be read the
  // form opens all the same, with the reason beside the class field.
  if (!classes && !unread)
    return (
      <Page header={<Header />}>
        <LoadingOrErrorPanel />
      </Page>
    );
  // An empty list and an unread one are told apart below: the first brings the guidance and the
  // button to create a class, the second only the error.
  return (
    <Page header={<Header />}>
      <SurfaceCard>
        <div className={css.fields}>
          <Select
            label="Classe"
            required
            options={(classes ?? []).map((one) => ({ value: one, label: one.label }))}
            value={chosen}
            onChange={({ classId }) => setPicked(classId)}
            {...(unread && !classes && { error: unread })}
            {...(classes?.length === 0 && { guidance: 'Aucune classe synchronisée sur le serveur.' })}
          />
          {classes?.length === 0 && (
            <div>
              {/* The backend may know one that this phone has yet to hear of. */}
              <TextButton icon={Plus} label="Créer ma classe" unavailable={asking && askingText} onTap={create} />
            </div>
          )}
          <TextField
            label="Code de l'établissement"
            required
            hint="XXXX-XXXX-XX"
            capitals="characters"
            leadsOn
            value={code}
            onChange={setCode}
          />
          <NameFields
            label="Nom montré à la direction"
            civility={civility}
            onCivility={setCivility}
            name={name}
            onName={setName}
          />
        </div>
      </SurfaceCard>
      <SectionCard title={`Partage avec la direction (accord ${conditions.version ?? ''})`}>
        <p className="body-text">
          Pour la gestion pédagogique de votre établissement, la direction pourra consulter&nbsp;:
        </p>
        <Items texts={conditions.perimetre} />
        <p className="body-text">Jamais partagé&nbsp;:</p>
        <Items texts={conditions.exclus} />
        <p className={`body-text ${css.note}`}>
          La direction ne peut modifier ni vos notes ni vos élèves. Vous pouvez retirer cet accord ou quitter
          l'établissement à tout moment depuis l'Espace Directeur&nbsp;; la direction ne voit alors plus que des
          chiffres globaux, ou plus rien.
        </p>
        <CheckRow
          label="J'accepte ce partage avec la direction de l'établissement."
          checked={agreed}
          onChange={setAgreed}
          required
        />
      </SectionCard>
      <ErrorLine message={error} />
      <BigButton icon={Link} label="Envoyer la demande" busy={sending} unavailable={missing} onTap={submit} />
    </Page>
  );
}

/**
 * Declared after the component that uses it, as are Header and Items. That works because they are
 * read when the screen renders, once the module has been evaluated.
 */
const askingText = 'Un instant : le téléphone demande au serveur quelles classes vous avez déjà.';

const Header = () => <ScreenHeader title="Rattacher ma classe" actions={<ScreenHelpButton {...help} />} />;

/**
 * A list missing from the conditions counts as empty. Each text is its own key, so two equal texts
 * in one list would clash.
 */
const Items = ({ texts = [] }: { texts: readonly string[] | undefined }) => (
  <ul className={css.list}>
    {texts.map((text) => (
      <li key={text} className="body-text">
        {text}
      </li>
    ))}
  </ul>
);
