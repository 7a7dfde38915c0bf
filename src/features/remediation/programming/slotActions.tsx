import { FilePlus2 } from 'lucide';
import type { App } from '../../../app';
import { ChoiceSheet } from '../../../ui/dialogs/ChoiceSheet';
import { EmptyState } from '../../../ui/states/EmptyState';
import type { Session } from '../module/contents';
import { editRecords, isCpSupport, updateRecord } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { createSession, findSession, slotStatusLabel, type SessionRecord } from '../records/sessions';
import { cpSheetModels } from '../sessions/cpSupportSheet';
import type { RemediationSlot } from '../weeks/slots';
import { askSchoolWeek } from './SchoolWeekDialog';
import { sessionInSlot } from './fillFreeSlots';
import { placeNextSession } from './placedSessions';

/** Puts the next session of the guide into a free slot; in CP, the sheet that the teacher chooses. */
export async function programSlot(
  { navigator }: App,
  { context, discipline }: ModuleScreenProps,
  slot: RemediationSlot,
): Promise<void> {
  const model = isCpSupport(context) ? await navigator.show<string>(<CpModelSheet {...{ context, discipline }} />) : '';
  if (model === undefined) return;
  const isProgrammed = await editRecords(context, async (editing) => {
    if (!model) return placeNextSession(editing, discipline, slot);
    await createSession(editing, sessionInSlot(slot, discipline, { type: 'fiche_cp', fiche_modele_id: model }));
    return true;
  });
  if (!isProgrammed) navigator.showTimedMessage('Les 108 séances de la bibliothèque sont réalisées ou programmées.');
}

const CpModelSheet = ({ context: { guide, level }, discipline }: ModuleScreenProps) => (
  <ChoiceSheet
    icon={FilePlus2}
    title="Programmer une fiche"
    subtitle="Modèle ou exemple de fiche de soutien (proposition Nerith à adapter)"
    current={undefined}
    options={cpSheetModels(guide, level, discipline).map(({ id, titre, type, duree_minutes }) => ({
      value: id,
      label: titre,
      description: `${type === 'modele_a_completer' ? 'Modèle à compléter' : 'Exemple complet'} · ${duree_minutes} min`,
    }))}
    emptyContent={<EmptyState icon={FilePlus2} message="Aucune fiche pour ce niveau." />}
  />
);

/**
 * The class journal takes a session that was held by its school week: where none is known, it is asked for. The message
 * takes a slip of the finger back.
 */
export async function setSlotStatus(
  { navigator }: App,
  context: ModuleScreenProps['context'],
  { id, donnees }: SessionRecord,
  statut: Session['statut'],
): Promise<void> {
  const week =
    statut === 'effectuee' && typeof donnees.semaine_scolaire !== 'number' ? await askSchoolWeek(navigator) : undefined;
  const change = (changes: Partial<Session>) =>
    editRecords(context, async (editing) => {
      const session = await findSession(editing, id);
      await updateRecord<'seance'>(editing, id, { ...session.donnees, ...changes });
    });
  await change({ statut, ...(week !== undefined && { semaine_scolaire: week, semaine_scolaire_confirmee: true }) });
  const { statut: before = 'prevue', semaine_scolaire = null, semaine_scolaire_confirmee = null } = donnees;
  navigator.showTimedMessage(`Séance ${slotStatusLabel(statut)}.`, {
    label: 'Annuler',
    run: () => change({ statut: before, semaine_scolaire, semaine_scolaire_confirmee }),
  });
}
