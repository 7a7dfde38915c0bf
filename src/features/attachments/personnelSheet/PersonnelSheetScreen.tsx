/*
 * Lets a teacher fill in a personnel sheet, keep it on the phone, send it to the direction and
 * withdraw it again. The form starts from the stored sheet with any begun work laid over it, and
 * each edit marks it as unsaved until `save` has stored a trimmed copy. Sending goes through a
 * fixed order: check the name, find the receiving direction, ask, save, then send. What the
 * direction already has comes from `useSheetSending`, separately from the text in the form.
 */
import { Save, Send, Undo2 } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { withDe } from '../../../core/frenchWords';
import { currentSchoolYearLabel } from '../../../core/schoolYears';
import { BegunWork } from '../../../data/begunWork';
import { askToLeave } from '../../../ui/askToLeave';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { confirm } from '../../../ui/ConfirmDialog';
import { useLeaveGuard, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useBegunWork } from '../../../ui/useBegunWork';
import { dateTimeLabel, receivingDirection, tellNotSent } from '../../direction';
import { teacherProfile } from '../../../data/teacherProfile';
import { personnelSheets, trimmedSheet } from './personnelSheet';
import css from './personnelSheet.module.css';
import { SendingStatus } from './SendingStatus';
import { SheetFields } from './SheetFields';
import { useSheetSending } from './useSheetSending';

const whatFor =
  'Ces informations sont destinées à votre directeur. Elles restent sur ce téléphone tant que vous ne touchez pas « Envoyer au directeur ». Votre classe tenue et son effectif (garçons, filles) sont repris automatiquement de votre classe rattachée.';

/** The teacher's own line of the school's staff list. */
export default function PersonnelSheetScreen() {
  const app = useApp();
  const route = useRoute();
  const { navigator, showFailure, showTimedMessage } = route;
  const store = app.service(personnelSheets);
  const today = app.platform.clock.today();
  // Worked out once per opening, so the title, the question, the status and the sending all speak
  // of the same school year even if the profile or the day changes meanwhile.
  const [year] = useState(() =>
    currentSchoolYearLabel(app.service(teacherProfile).currentTeacherProfile.value.schoolYear, today),
  );
  const [begun] = useState(() => new BegunWork(app.platform, 'fiche_personnel_commencee'));
  // Read once, before this screen begins to keep drafts of its own. Without begun work it is
  // falsy.
  const [resumed] = useState(() => begun.readTexts());
  // The begun texts come last and so win over the stored ones. Spreading nothing adds nothing,
  // which leaves the stored sheet as it is.
  const [sheet, setSheet] = useState(() => ({ ...store.read(), ...resumed }));
  // A resumed draft has not been saved yet, so leaving must ask about it even if nothing more is
  // typed.
  const [unsaved, setUnsaved] = useState(!!resumed);
  const [busy, setBusy] = useState(false);
  const sending = useSheetSending(year);
  // Hands over `false` when there is nothing unsaved, and the whole sheet otherwise.
  useBegunWork(begun, unsaved && sheet);
  useLeaveGuard(unsaved, () => askToLeave(navigator, begun));

  // The mark is cleared only after the store has finished, so a failed save still counts as
  // unsaved. The form itself keeps the blanks that were typed.
  const save = async () => {
    await store.save(trimmedSheet(sheet));
    setUnsaved(false);
  };
  const send = async () => {
    // The name is the one field that is required; the others may go out empty.
    if (!sheet.nom.trim()) {
      showTimedMessage('Indiquez votre nom et vos prénoms.');
      return;
    }
    // Gives both the name shown in the question and the class that is sent along with the sheet.
    const { direction, classId } = await receivingDirection(app, { schoolYear: year });
    const question = {
      title: 'Envoyer au directeur ?',
      text: `Votre fiche (identité, matricule, dates, contacts) sera transmise à ${direction} pour la liste nominative du personnel ${year}. Un nouvel envoi remplacera celui-ci ; vous pourrez le retirer.`,
      yes: 'Envoyer',
    };
    // Up to here nothing has been stored or sent, so declining changes nothing.
    if (!(await confirm(navigator, question))) return;
    // Saved before it is sent, so that a sending that fails leaves the sheet on the phone.
    await save();
    setBusy(true);
    try {
      // Trimmed once more because `sheet` still holds the text as typed; saving trimmed only its
      // own copy.
      const { etablissement } = await sending.send(trimmedSheet(sheet), classId);
      showTimedMessage(`Fiche envoyée à ${etablissement ?? 'la direction'}.`);
    } catch (failure) {
      tellNotSent(app, route, failure);
    } finally {
      // Runs after success and failure alike, so the button can be used for another try.
      setBusy(false);
    }
  };
  // Takes the sheet back from the direction only; the form and the stored sheet stay.
  const withdraw = () =>
    sending.withdraw().then(
      () => showTimedMessage('Envoi retiré : la direction ne voit plus votre fiche.'),
      (failure: unknown) => showFailure(directorErrorText(failure)),
    );
  // Concerns a sheet sent from this account under somebody else's details. On success the list is
  // asked for again, which is what removes its row.
  const withdrawStandIn = async (one: (typeof sending.standIns)[number]) => {
    const question = {
      title: `Retirer la fiche ${withDe(one.nom ?? '')} ?`,
      text: 'Elle ne sera plus dans la liste nominative de la direction.',
      yes: 'Retirer',
      danger: true,
    };
    if (!(await confirm(navigator, question))) return;
    await sending.withdrawStandIn(one).catch((failure: unknown) => showFailure(directorErrorText(failure)));
  };
  return (
    <Page header={<ScreenHeader title="Ma fiche du personnel" />}>
      <SectionCard>
        <p className="title">Liste nominative du personnel enseignant {year}</p>
        <p className="body-text">{frenchSpaces(whatFor)}</p>
        <SendingStatus state={sending.state} unknown={sending.unknown} onAskAgain={sending.askAgain} />
        {sending.standIns.map((one) => (
          <div key={`${one.nom} ${one.matricule}`} className={css.standIn}>
            <p className="body-text">
              {`La liste a aussi la fiche ${withDe(one.nom ?? '')}, envoyée avec votre compte le ${dateTimeLabel(one.envoye_le)}.`}
            </p>
            <TextButton icon={Undo2} label="Retirer cette fiche" about={one.nom} onTap={() => withdrawStandIn(one)} />
          </div>
        ))}
      </SectionCard>
      <SheetFields
        sheet={sheet}
        today={today}
        onChange={(field, value) => {
          // Builds on the latest sheet instead of the rendered one, so that two changes made
          // before the next render are both kept.
          setSheet((before) => ({ ...before, [field]: value }));
          setUnsaved(true);
        }}
      />
      <div className={css.buttons}>
        <BigButton
          secondary
          icon={Save}
          label="Enregistrer"
          onTap={() => save().then(() => showTimedMessage('Fiche enregistrée sur ce téléphone.'))}
        />
        <BigButton icon={Send} label="Envoyer au directeur" busy={busy} onTap={send} testId="fiche_envoyer" />
      </div>
      {sending.state?.last && (
        <div className={css.withdraw}>
          <TextButton icon={Undo2} label="Retirer l'envoi" onTap={withdraw} />
        </div>
      )}
    </Page>
  );
}
