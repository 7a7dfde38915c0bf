/*
 * Carries out what the teacher does with one slot: filling it, or giving its session another
 * status. Both actions end in a message whose button takes the change back, by a further edit that
 * reads the session again by its id. Except for a new CP sheet, these edits go through
 * `placeSessions`, so that the guide's sessions can be placed anew along with the change.
 */
import { FilePlus2 } from 'lucide';
import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { frenchDayInYear } from '../../../core/days';
import { confirm, type Question } from '../../../ui/ConfirmDialog';
import { ChoiceSheet } from '../../../ui/dialogs/ChoiceSheet';
import { EmptyState } from '../../../ui/states/EmptyState';
import { schoolCalendar } from '../../calendar';
import type { Session } from '../module/contents';
import { editRecords, isCpSupport, updateRecord, type ModuleContext } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { disciplineLabel } from '../module/paths';
import { createSession, findSession, slotStatusLabel, type SessionRecord } from '../records/sessions';
import { cpSheetModels } from '../sessions/cpSupportSheet';
import type { RemediationSlot } from '../weeks/slots';
import { sessionInSlot } from './planPlaces';
import { placeSessions } from './placeSessions';
import { askSchoolWeek } from './SchoolWeekDialog';

/** Puts the next session of the guide into a free slot; in CP, the sheet that the teacher chooses. */
export async function programSlot(app: App, given: ModuleScreenProps, slot: RemediationSlot): Promise<void> {
  const { navigator } = app;
  const { context, discipline } = given;
  const offer = { slot, discipline };
  let session: SessionRecord | undefined;
  // CP takes no next session from the guide: the teacher picks a sheet, and closing the choice
  // without one leaves the slot free.
  if (isCpSupport(context)) {
    const model = await navigator.show<string>(<CpModelSheet {...given} />);
    if (model === undefined) return;
    const source = { type: 'fiche_cp', fiche_modele_id: model } as const;
    session = await editRecords(context, (editing) => createSession(editing, sessionInSlot(offer, source)));
  } else {
    [session] = (await placeSessions(app, context, { given: offer })).created;
    // Nothing was created for the slot, so there is nothing to take back and the message has no
    // button.
    if (!session)
      return navigator.showTimedMessage('Les 108 séances de la bibliothèque sont réalisées ou programmées.');
  }
  const { id } = session;
  const isShared = slot.discipline === 'partage';
  navigator.showTimedMessage(isShared ? `Créneau attribué à ${disciplineLabel(discipline)}.` : 'Séance programmée.', {
    label: 'Annuler',
    run: () =>
      placeSessions(app, context, { since: slot.date }, async (editing) => {
        // Read inside the edit, not taken from `session`, so that the withdrawn record keeps what
        // was changed since. If it was withdrawn meanwhile, `findSession` throws.
        const { donnees } = await findSession(editing, id);
        await updateRecord<'seance'>(editing, id, donnees, true);
      }),
  });
}

const CpModelSheet = ({ context: { guide, level }, discipline }: ModuleScreenProps) => (
  <ChoiceSheet
    icon={FilePlus2}
    title="Programmer une fiche"
    subtitle="Modèle ou exemple de fiche de soutien (proposition du Marelune à adapter)"
    current={undefined}
    options={cpSheetModels(guide, level, discipline).map(({ id, titre, type, duree_minutes }) => ({
      value: id,
      label: titre,
      description: `${type === 'modele_a_completer' ? 'Modèle à compléter' : 'Exemple complet'} · ${duree_minutes} min`,
    }))}
    emptyContent={<EmptyState icon={FilePlus2} message="Aucune fiche pour ce niveau." />}
  />
);

/** The cards of a week have the same buttons, one below the other. */
const heldAlready = (date: Day): Question => ({
  title: 'Cette séance est à venir',
  text: `Elle est prévue le ${frenchDayInYear(date)}. L'avez-vous déjà faite ?`,
  yes: 'Oui, effectuée',
  no: 'Pas encore',
  danger: true,
});

/**
 * The class journal takes a session that was held by its school week: it is asked for while the year has no calendar.
 * The message takes a slip of the finger back.
 */
export async function setSlotStatus(
  app: App,
  context: ModuleContext,
  { id, donnees }: SessionRecord,
  statut: Session['statut'],
): Promise<void> {
  const { navigator } = app;
  const { date = '' } = donnees;
  // Today does not count as to come. A session without a date gives '', which is later than no
  // day, so no question is asked.
  const isToCome = date > app.platform.clock.today();
  if (statut === 'effectuee' && isToCome && !(await confirm(navigator, heldAlready(date)))) return;
  // A week of null counts as unknown, like a missing one. A week already on the session, or a
  // calendar for the year, spares the teacher the question.
  const isWeekUnknown =
    typeof donnees.semaine_scolaire !== 'number' && !app.service(schoolCalendar).ofYear(context.schoolYear);
  // Asked before the edit begins. Without an answer the session still becomes held, and its week
  // stays as it was.
  const week = statut === 'effectuee' && isWeekUnknown ? await askSchoolWeek(navigator) : undefined;
  // What was not held comes next.
  const change = (changes: Partial<Session>) =>
    placeSessions(app, context, {}, async (editing) => {
      // The changes go over the session as it stands now, not over the `donnees` that the caller
      // had, so that a plan or sheet added in between survives.
      const session = await findSession(editing, id);
      await updateRecord<'seance'>(editing, id, { ...session.donnees, ...changes });
    });
  await change({ statut, ...(week !== undefined && { semaine_scolaire: week, semaine_scolaire_confirmee: true }) });
  // The values from before the change. Null stands for a missing week because the undo must
  // overwrite the week just given: left out, that week would stay on a session that is planned
  // again.
  const { statut: before = 'prevue', semaine_scolaire = null, semaine_scolaire_confirmee = null } = donnees;
  navigator.showTimedMessage(`Séance ${slotStatusLabel(statut)}.`, {
    label: 'Annuler',
    run: () => change({ statut: before, semaine_scolaire, semaine_scolaire_confirmee }),
  });
}
