/*
 * Lets the teacher fill in the profile, either as a page of its own or, with `welcome`, in place
 * of the home screen. Fields go through `useProfileForm`, while ticked activities wait in a state
 * of their own; both count as unsaved and are written by the one button. As a page it guards
 * against leaving with unsaved changes and closes once saved. In welcome mode it reports them to
 * `ProfileGate`, which brings the home screen when the profile is complete and nothing is unsaved.
 */
import { CalendarDays, GraduationCap, Landmark, Phone, Save, School, UserRound } from 'lucide';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useApp } from '../../app';
import type { CommitteeKind } from '../../core/committees';
import { levels } from '../../core/levels';
import { schoolYearsFrom } from '../../core/schoolYears';
import { BigButton } from '../../ui/BigButton';
import { Select } from '../../ui/fields/Select';
import { TextField, type TextFieldProps } from '../../ui/fields/TextField';
import type { Icon } from '../../ui/icons/AppIcon';
import { useLeaveGuard, useNotifier, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { SectionHeading } from '../../ui/texts/SectionHeading';
import { ProfileMedals } from '../training';
import { ActivityField } from './activities/ActivityField';
import { extraActivities } from './activities/extraActivities';
import { PhotoBlock } from './PhotoBlock';
import css from './ProfileScreen.module.css';
import { profileDialogs, saveProfileForm } from './saveProfileForm';
import { SharingCard } from './sharing/SharingCard';
import { isRequired, missingFields, useProfileForm, type ProfileField } from './useProfileForm';

interface ProfileScreenProps {
  /** It stands in place of the home screen until the profile is complete. */
  welcome?: boolean;
  onUnsaved?: (unsaved: boolean) => void;
  /** Where it begins: the extra activities, ready to be ticked, or the school and its people. */
  at?: 'activities' | 'school';
}

/** Who the teacher is and where: the head of every document. */
export default function ProfileScreen({ welcome, onUnsaved, at }: ProfileScreenProps) {
  const app = useApp();
  const { close, showTimedMessage } = useRoute();
  const { values, edits, begun, change, clear } = useProfileForm();
  const activities = app.service(extraActivities);
  const followed = useNotifier(activities.chosenExtraActivities);
  // Undefined until something is ticked or unticked, and `followed` is shown meanwhile. An empty
  // list is a real choice, that of following none: it counts as unsaved and is written.
  const [ticked, setTicked] = useState<readonly CommitteeKind[]>();
  const [busy, setBusy] = useState(false);
  const unsaved = ticked !== undefined || Object.keys(edits).length > 0;
  // Names what is still required: the footer lists it, and the save button stays unavailable until
  // the list is empty.
  const missing = missingFields(values);
  const askToLeave = useCallback(async () => (await profileDialogs()).confirmLeaveProfile(app, begun), [app, begun]);
  // No guard in welcome mode, where this is not a page to be closed.
  useLeaveGuard(unsaved && !welcome, askToLeave);
  // `ProfileGate` keeps this screen in place as long as the last report was true.
  useEffect(() => onUnsaved?.(unsaved), [unsaved, onUnsaved]);
  // Called ahead of need. A failure is dropped here because `askToLeave` calls it again.
  useEffect(() => void profileDialogs().catch(() => {}), []);
  const school = useRef<HTMLElement>(null);
  useEffect(() => {
    if (at === 'school') school.current!.scrollIntoView(); // not returned: some browsers answer a promise
  }, [at]);

  const save = async () => {
    setBusy(true);
    try {
      // False ends the saving with the edits still in the form, and the activities unwritten.
      if (!(await saveProfileForm(app, values, edits))) return;
      // Throws if the activities could not be kept. The lines below are then skipped, so that the
      // form still counts as unsaved.
      if (ticked) await activities.follow(ticked);
      // Only after both writes: with the ticks reset as well, `unsaved` turns false, which lets
      // the gate move on to the home screen.
      clear();
      setTicked(undefined);
      showTimedMessage('Profil enregistré.');
      if (!welcome) close();
    } finally {
      // Also reached after a refusal or an error; otherwise the form would stay inert.
      setBusy(false);
    }
  };

  // `more` is spread last so that a field can replace the defaults, as the displayed first name
  // does with its capitals.
  const text = (field: ProfileField, label: string, icon: Icon, more?: Partial<TextFieldProps>) => (
    <TextField
      outlined
      capitals="characters"
      label={label}
      icon={icon}
      required={isRequired(field)}
      value={values[field]}
      onChange={(next) => change(field, next)}
      {...more}
    />
  );
  // `name` tells apart the selects that share the label "Civilité", for example "Civilité du
  // directeur". The guidance appears only in welcome mode, and only while the teacher's own
  // civility is empty.
  const choice = (field: ProfileField, label: string, icon: Icon, options: readonly string[], name?: string) => (
    <Select
      outlined
      label={label}
      name={name}
      icon={icon}
      {...(welcome && field === 'civility' && !values.civility && { guidance: whatCivilityIsFor })}
      required={isRequired(field)}
      options={options.map((value) => ({ value, label: value || '—' }))}
      value={values[field]}
      onChange={(next) => change(field, next)}
    />
  );
  // The attribute is set above 30 characters: the adviser's label has 40 and gets it, the
  // inspector's has exactly 30 and does not. Undefined removes the attribute, whereas React would
  // write false out as a text.
  const person = (civility: ProfileField, field: ProfileField, label: string, whose?: string) => (
    <div className={css.person} data-long={label.length > 30 || undefined}>
      {choice(civility, 'Civilité', UserRound, civilities, whose && `Civilité ${whose}`)}
      {text(field, label, UserRound)}
    </div>
  );
  // A stored class or year that its list lacks is added to the options, the class at the end and
  // the year in front, so that the select can still show it.
  const { classHeld, schoolYear } = values;
  const schoolYears = schoolYearsFrom(app.platform.clock.today(), 4, schoolYear);

  return (
    <Page
      header={<ScreenHeader title="Mon profil" showBack={!welcome} />}
      footer={
        <footer className={css.footer}>
          {missing.length > 0 && <p className={css.missing}>À renseigner&nbsp;: {missing.join(', ')}.</p>}
          <BigButton
            icon={Save}
            label="Enregistrer"
            minHeight={54}
            busy={busy}
            unavailable={missing.length > 0 && `À renseigner : ${missing.join(', ')}.`}
            onTap={save}
          />
        </footer>
      }
    >
      {/* What is typed while the rest is being saved would be lost. */}
      <div className={css.form} inert={busy}>
        <p className={css.lead}>
          {welcome
            ? 'Bienvenue ! Renseignez votre profil pour commencer\u00a0: ces informations figurent sur vos fiches et vos documents.'
            : 'Personnalisez vos informations professionnelles.'}
        </p>
        <PhotoBlock />
        {!welcome && <ProfileMedals />}

        <section className={css.fields}>
          <SectionHeading text="Informations personnelles" />
          {person('civility', 'fullName', 'Nom et prénoms')}
          {text('displayName', "Prénom affiché sur l'accueil", UserRound, { hint: 'Votre prénom', capitals: 'words' })}
          {text('contact', 'Contact', Phone, { keyboard: 'tel' })}
        </section>

        <section ref={school} className={css.fields}>
          <SectionHeading text="Informations professionnelles" />
          <div className={css.pair}>
            {choice(
              'classHeld',
              'Classe tenue',
              GraduationCap,
              isKnown(levels, classHeld) ? levels : [...levels, classHeld],
            )}
            {choice(
              'schoolYear',
              'Année scolaire',
              CalendarDays,
              isKnown(schoolYears, schoolYear) ? schoolYears : [schoolYear, ...schoolYears],
            )}
          </div>
          <ActivityField value={ticked ?? followed} onChange={setTicked} wanted={at === 'activities'} />
          {text('school', 'École', School)}
          {text('drena', 'DRENAET (direction régionale)', School)}
          {text('iepp', 'IEPP (inspection)', Landmark)}
          {text('pedagogicalSector', 'Secteur pédagogique', Landmark)}
          {person('directorCivility', 'directorName', 'Nom du directeur', 'du directeur')}
          {person('adviserCivility', 'adviserName', 'Nom et prénoms du conseiller pédagogique', 'du conseiller')}
          {person('inspectorCivility', 'inspectorName', "Nom et prénoms de l'inspecteur", "de l'inspecteur")}
        </section>
        <SharingCard />
      </div>
    </Page>
  );
}

/**
 * The empty entry stands for no civility and is shown as a dash.
 */
const civilities = ['', 'M.', 'Mme', 'Mlle'];
const whatCivilityIsFor = 'Pour signer « La maîtresse » ou « Le maître ».';

/** Older versions kept other values: they stay to choose from. */
const isKnown = (options: readonly string[], value: string) => !value || options.includes(value);
