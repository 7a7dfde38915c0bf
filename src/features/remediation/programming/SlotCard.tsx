/*
 * Shows one lesson of a class's timetable as a card: either free, with a button that programs it,
 * or filled, with the session that stands in it and the buttons for that session. The parent hands
 * down both the slot and its session, so nothing is loaded or kept as state here. A filled slot is
 * drawn by a second component, which first checks whose session it is before it offers anything.
 */
import { CalendarPlus, Check, FileText, Undo2, X } from 'lucide';
import { useApp } from '../../../app';
import { weekdayShortDate } from '../../../core/days';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { normaliseClockText } from '../../timetable';
import type { ModuleContext } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { disciplineLabel } from '../module/paths';
import { slotStatusLabel, type SessionRecord } from '../records/sessions';
import { cpSheetModels } from '../sessions/cpSupportSheet';
import { openSlotSheet } from '../sessions/openSlotSheet';
import type { RemediationSlot } from '../weeks/slots';
import { setSlotStatus, programSlot } from './slotActions';
import css from './SlotCard.module.css';

interface SlotCardProps extends ModuleScreenProps {
  slot: RemediationSlot;
  /** Of any discipline; none in a free slot. */
  session: SessionRecord | undefined;
  /** Why the class may not be there. */
  notice: string | undefined;
}

/** A lesson of the timetable, with what is programmed in it and what can be done with that. */
export function SlotCard({ slot, session, notice, ...given }: SlotCardProps) {
  const app = useApp();
  // A slot of kind 'partage' belongs to no discipline in advance. It adds a remark to the subject
  // line, and its button names the discipline that would receive it.
  const shared = slot.discipline === 'partage';
  // Taken from the discipline of the screen and not from the slot, whose own value may be
  // 'partage'.
  const label = disciplineLabel(given.discipline);
  return (
    <SurfaceCard>
      <section
        className={css.slot}
        aria-label={`${weekdayShortDate(slot.date)}, ${normaliseClockText(slot.startTime)}`}
      >
        <div>
          <h2 className="title">
            {weekdayShortDate(slot.date)} · {normaliseClockText(slot.startTime)}–{normaliseClockText(slot.endTime)}
          </h2>
          <p className="body-text">
            {slot.subjectLabel}
            {shared && " · discipline choisie par l'enseignant"}
          </p>
          {notice && <p className="emphasis">{frenchSpaces(notice)}</p>}
        </div>
        {session ? (
          <ProgrammedSession {...given} session={session} />
        ) : (
          <div className={css.actions}>
            <TextButton
              look="filled"
              icon={CalendarPlus}
              label={shared ? `Attribuer à ${label}` : 'Programmer'}
              onTap={() => programSlot(app, given, slot)}
            />
          </div>
        )}
      </section>
    </SurfaceCard>
  );
}

/**
 * Draws what is programmed in a slot, seen from one discipline. `discipline` is that of the
 * screen, while the session carries its own, and the two can differ because disciplines share
 * slots.
 */
function ProgrammedSession({ context, discipline, session }: ModuleScreenProps & { session: SessionRecord }) {
  const app = useApp();
  const { statut, discipline: own = '' } = session.donnees;
  // A session of another discipline is named but gets no buttons, so its sheet and status are
  // handled from its own discipline.
  if (own !== discipline) return <p className={css.source}>Attribué à {disciplineLabel(own)}</p>;
  // A planned session can become 'effectuee' or 'non_realisee'. From either of these the only
  // button leads back to 'prevue', so changing one outcome into the other takes two taps.
  return (
    <>
      <div>
        <p className={css.source}>{slotSourceLabel(context, session)}</p>
        {statut === 'prevue' && <p className="body-text">Statut : {slotStatusLabel(statut)}</p>}
      </div>
      <div className={css.actions}>
        <TextButton
          look="outlined"
          icon={FileText}
          label="Fiche"
          onTap={() => openSlotSheet(app, context, session.id)}
        />
        {statut !== 'prevue' ? (
          <TextButton
            icon={Undo2}
            label={`Statut : ${slotStatusLabel(statut)}`}
            about="remettre la séance en « prévue »"
            onTap={() => setSlotStatus(app, context, session, 'prevue')}
          />
        ) : (
          <>
            <TextButton
              look="outlined"
              icon={Check}
              label="Effectuée"
              onTap={() => setSlotStatus(app, context, session, 'effectuee')}
            />
            <TextButton
              icon={X}
              label="Non réalisée"
              onTap={() => setSlotStatus(app, context, session, 'non_realisee')}
            />
          </>
        )}
      </div>
    </>
  );
}

/** What a session is made from. */
function slotSourceLabel({ guide, level }: ModuleContext, { donnees }: SessionRecord): string {
  const { source, discipline = '' } = donnees;
  // With `ordre` 7 the card reads « Séance 7/108 de la bibliothèque ».
  if (source?.type === 'bibliotheque') return `Séance ${source.ordre}/108 de la bibliothèque`;
  if (source?.type !== 'fiche_cp') return 'Séance';
  // The title is looked up by the model's id for this guide, level and discipline; when no model
  // has that id, a general label stands in for it.
  return (
    cpSheetModels(guide, level, discipline).find(({ id }) => id === source.fiche_modele_id)?.titre ?? 'Fiche de soutien'
  );
}
