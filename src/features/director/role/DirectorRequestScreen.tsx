/*
 * Lets a teacher ask for the role of director, with a form filled in from the teacher profile and
 * a proof below it. What is typed is kept as begun work under its own key, apart from the proof,
 * which `useRoleProof` keeps. On submit the texts are trimmed and checked, then the proof, and
 * both go out in one call. Only after that call succeeds are the two stores cleared.
 */
import { Send } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { normalizeCivility } from '../../../core/civility';
import type { Day } from '../../../core/clock';
import { RuleError } from '../../../core/errors';
import { currentSchoolYearLabel, schoolYearsFrom } from '../../../core/schoolYears';
import { textLengths } from '../../../core/textLengths';
import { BegunWork } from '../../../data/begunWork';
import { askToLeave } from '../../../ui/askToLeave';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useLeaveGuard } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { useBegunWork } from '../../../ui/useBegunWork';
import { teacherProfile, type TeacherProfile } from '../../../data/teacherProfile';
import { directorStatus, NameFields, useSending } from '../../direction';
import { DirectorHelp } from '../shared/DirectorHelp';
import css from './role.module.css';
import { missingProofTexts, roleProofPayload } from './roleProof';
import { RoleProofSection } from './RoleProofSection';
import { useRoleProof } from './useRoleProof';

/** Each line of the form: its label under the name that the backend gives it. */
const lines = [
  ['nom_etablissement', "Nom officiel de l'établissement", 'Ex. EPP LES PALMIERS 1'],
  ['code_officiel', 'Code administratif (facultatif)', "S'il existe : il évite les doublons."],
  ['groupe_scolaire', 'Groupe scolaire (facultatif)'],
  ['drena', 'DRENAET'],
  ['iepp', 'IEPP'],
  ['localite', 'Localité'],
] as const;

/**
 * The keys are the names that the backend takes, since the request is sent under them as it
 * stands. They also type `change`, so a new field has to start here.
 */
const firstRequest = (profile: TeacherProfile, today: Day) => ({
  nom_demandeur: profile.fullName,
  civilite: normalizeCivility(profile.civility) as string,
  nom_etablissement: profile.school,
  code_officiel: '',
  drena: profile.drena,
  iepp: profile.iepp,
  groupe_scolaire: '',
  localite: '',
  annee_scolaire: currentSchoolYearLabel(profile.schoolYear, today),
  justificatif: '',
});

/** Asks for the direction of a school. */
export default function DirectorRequestScreen() {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const today = app.platform.clock.today();
  // Held in state so that it stays the same object through every render; `request !== first`
  // compares identity, and a fresh object each time would make an untouched form look changed.
  const [first] = useState(() => firstRequest(app.service(teacherProfile).currentTeacherProfile.value, today));
  const [begun] = useState(() => new BegunWork(app.platform, 'demande_directeur_commencee'));
  // Stored texts are laid over the profile's, so a field absent from the store keeps its first
  // value. The merged object is a new one, and a restored form therefore counts as begun at once.
  const [request, setRequest] = useState(() => {
    const typed = begun.readTexts();
    return typed ? { ...first, ...typed } : first;
  });
  const { proof, address, change: changeProof, isBegun, forget } = useRoleProof();
  // Passes false while nothing has been typed, so the profile's own values are not taken for begun
  // work.
  useBegunWork(begun, request !== first && request);
  // Makes a new object on each change. A text typed and then set back to what it was still counts
  // as unsaved.
  const change = (name: keyof typeof request) => (text: string) => setRequest({ ...request, [name]: text });
  // Both stores have to go together: if one were left, its half of the form would come back the
  // next time.
  const forgetAll = () => {
    begun.forget();
    forget();
  };
  const years = schoolYearsFrom(today, 3, request.annee_scolaire);
  const { sending, error, submit } = useSending([request, proof], async () => {
    // Trimming comes before the check, so a name made of spaces becomes '' and is refused like an
    // empty one.
    const texts = Object.fromEntries(Object.entries(request).map(([name, text]) => [name, text.trim()]));
    // Checked before the proof: where both are missing, this message is the one shown.
    if (!texts['nom_demandeur'] || !texts['nom_etablissement'])
      throw new RuleError("Le nom du demandeur et celui de l'établissement sont obligatoires.");
    const payload = roleProofPayload(proof);
    if (!payload) throw new RuleError(missingProofTexts[proof.kind]);
    // `payload` adds `preuve_type` and the fields of the chosen kind beside the texts; none of its
    // keys is also a form field.
    await api.submitRoleRequest({ ...texts, fonction: 'Directeur', ...payload });
    forgetAll();
    return 'Demande envoyée : elle sera examinée avec votre preuve.';
  });
  // Whoever leaves while it is sent finds its texts here again, should it fail.
  const unsaved = request !== first || isBegun;
  useLeaveGuard(unsaved && !sending, () => askToLeave(app.navigator, { forget: forgetAll }));

  return (
    <Page header={<ScreenHeader title="Demander le rôle Directeur" actions={<DirectorHelp />} />}>
      <p className="body-text">
        Le concepteur vérifie chaque demande avant d'accorder le rôle&nbsp;: joignez la photo de votre avis de
        nomination ou le contact de votre conseiller pédagogique. Un groupe scolaire comprend souvent plusieurs
        EPP&nbsp;: indiquez celle que vous dirigez.
      </p>
      <SurfaceCard>
        <div className={css.fields}>
          <NameFields
            label="Nom et prénoms"
            civility={request.civilite}
            onCivility={change('civilite')}
            name={request.nom_demandeur}
            onName={change('nom_demandeur')}
          />
          {lines.map(([name, label, guidance]) => (
            <TextField
              key={name}
              label={label}
              {...(guidance && { guidance })}
              capitals="characters"
              leadsOn
              value={request[name]}
              onChange={change(name)}
              testId={`demande_${name}`}
            />
          ))}
          <Select
            label="Année scolaire"
            options={years.map((year) => ({ value: year, label: year }))}
            value={request.annee_scolaire}
            onChange={change('annee_scolaire')}
          />
          <TextField
            labelAbove
            label="Informations complémentaires (facultatif)"
            capitals="sentences"
            lines={4}
            longest={textLengths.justificatif}
            value={request.justificatif}
            onChange={change('justificatif')}
          />
        </div>
      </SurfaceCard>
      <RoleProofSection entry={proof} address={address} onChange={changeProof} />
      <ErrorLine message={error} />
      <BigButton icon={Send} label="Envoyer la demande" busy={sending} onTap={submit} testId="envoyer_demande" />
    </Page>
  );
}
