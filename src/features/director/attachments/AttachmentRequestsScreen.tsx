/*
 * Shows a school's attachments as two cards, the requests that wait and the attached classes
 * teacher by teacher, and sends the director's decisions on them. Both cards are cut from one
 * list: the backend's answer with the decisions held on this phone laid over it. Confirming and
 * removing go through `decide`, which takes the action off the buttons meanwhile, patches the list
 * and asks again. A refusal goes to `heldDecisions` instead, which is given the call to send. On a
 * copy there is no `decide`, and the buttons go with it.
 */
import type { Received } from '../../../api/answerForm';
import type { AttachmentEntry } from '../../../core/directorAnswers';
import { useState } from 'react';
import { directorErrorText, type DirectorApi } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { nameWithLevel } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { RuleError } from '../../../core/errors';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { DirectorTabProps } from '../home/tabs';
import { DirectorCachedView, directorStatus, dateTimeLabel, FreshnessLine } from '../../direction';
import { heldDecisions } from '../shared/heldDecisions';
import { attachedByTeacher, attachmentTeacherName, isThereAlready, requestsOf } from './attachmentRequests';
import css from './attachments.module.css';

/** Sends a decision on an attachment, which then has this status; fails with the reason to show. */
type Decide = (
  entry: Received<AttachmentEntry>,
  statut: 'ACTIF' | 'REVOQUE',
  request: (api: DirectorApi, id: string) => Promise<unknown>,
) => Promise<void>;
interface Decisions {
  /** Nothing where the list is only a copy. */
  decide: Decide | undefined;
  accept: (entry: Received<AttachmentEntry>) => Promise<void>;
  /** Takes effect once its message has gone. */
  refuse: (entry: Received<AttachmentEntry>) => void;
  /** One is on its way: no other may overtake it. */
  deciding: boolean;
}

/** The requests of teachers, and the classes that are in the school. */
export function AttachmentRequestsScreen({
  direction,
  establishment,
  offline,
  onChanged,
  onCounted,
}: DirectorTabProps) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { showTimedMessage } = useRoute();
  const decisions = app.service(heldDecisions);
  const made = useNotifier(decisions.made);
  const [deciding, setDeciding] = useState(false);
  return (
    <DirectorCachedView establishment={establishment} entry="rattachements" fetch={(asked) => asked.fetchAttachments()}>
      {(answer, reload) => {
        // A held decision overrides the backend's fields by id: a refused request turns from
        // DEMANDE to REFUSE here, so `requestsOf` drops it although the backend may still list it
        // as waiting. Both sides use the id as a string, since a Map would not find 12 under "12".
        const entries = (answer.data.rattachements ?? []).map((one) => ({ ...one, ...made.get(String(one.id)) }));
        const now = () => app.platform.clock.now().toISOString();
        const decide: Decide = async (entry, statut, request) => {
          setDeciding(true);
          try {
            await request(api, String(entry.id));
            const decided = { ...entry, statut, decide_le: now() };
            // The entry is found by identity, so it has to be one of the objects in `entries`;
            // `requestsOf` and `attachedByTeacher` keep them as they are, without copying. The
            // patched list shows the new status at once, while the reload goes on unawaited.
            void reload({ rattachements: entries.map((one) => (one === entry ? decided : one)) });
          } catch (failure) {
            void reload(); // the answer alone may have been lost
            // Throwing keeps `accept` from announcing a success and hands the reason to the dialog
            // that `remove` opened. It also skips `onChanged`, which is for decisions that went
            // through.
            throw new RuleError(directorErrorText(failure));
          } finally {
            // Needed after a failure too: while `deciding` is true, no button of either card has
            // an action.
            setDeciding(false);
          }
          void onChanged();
        };
        const nameOf = (entry: Received<AttachmentEntry>) =>
          [attachmentTeacherName(entry), entry.classe].filter(Boolean).join(', ');
        const accept = async (entry: Received<AttachmentEntry>) => {
          await decide(entry, 'ACTIF', (asked, id) => asked.decideAttachment(id, true));
          showTimedMessage(`${nameOf(entry)} : rattachement confirmé.`);
        };
        const refuse = (entry: Received<AttachmentEntry>) => {
          const id = String(entry.id);
          const request = nameOf(entry);
          // Only prepared here and passed to `hold`. However the call ends, the list and the
          // counts are asked for again, so that they follow what the backend really has; `finally`
          // still passes a failure on to the caller of `send`.
          const send = () =>
            api.decideAttachment(id, false, 'Refus de la direction').finally(() => {
              void reload();
              void onCounted();
            });
          const texts = { told: `Demande refusée : ${request}.`, failed: `${request} : refus non envoyé.` };
          decisions.hold(id, { statut: 'REFUSE', decide_le: now() }, { ...texts, send });
        };
        // This one condition governs both cards: they draw "Confirmer", "Refuser" and "Retirer"
        // only where `decide` exists. The tab being offline or the answer being a copy is each
        // enough to take it away.
        const given = { deciding, accept, refuse, decide: offline || answer.fromOfflineCopy ? undefined : decide };
        return (
          <>
            <FreshnessLine answer={answer} />
            <Requests entries={requestsOf(entries)} all={entries} {...given} />
            <Attached teachers={attachedByTeacher(entries)} year={direction.etablissement?.annee_scolaire} {...given} />
          </>
        );
      }}
    </DirectorCachedView>
  );
}

/**
 * `entries` are the waiting requests, while `all` is the whole list, needed to find an attached
 * class of the same name. The key of a block includes the number of requests: with three waiting,
 * request 12 has the key "12 3", and once one has gone "12 2", so React mounts the remaining
 * blocks afresh.
 */
const Requests = ({
  entries,
  all,
  decide,
  accept,
  refuse,
  deciding,
}: Decisions & Readonly<Record<'entries' | 'all', readonly Received<AttachmentEntry>[]>>) => (
  <SectionCard title={`Demandes de rattachement (${entries.length})`}>
    {entries.length === 0 && <p className="body-text">Aucune demande en attente.</p>}
    {/* Once one is decided the next slides under the finger: a second touch must not decide that one too. */}
    {entries.map((entry) => (
      <div key={`${entry.id} ${entries.length}`} className={`settles ${css.block}`}>
        <p className="emphasis">{`${attachmentTeacherName(entry)} — demande du ${dateTimeLabel(entry.demande_le)}`}</p>
        <p className="body-text">{requestedClass(entry)}</p>
        <ErrorLine
          message={
            isThereAlready(entry, all)
              ? `${attachmentTeacherName(entry)} a déjà une classe « ${entry.classe} » ici. Si c'est la même, retirez l'ancienne plus bas : elle compterait deux fois.`
              : undefined
          }
        />
        {decide && (
          <div className={css.buttons}>
            <TextButton
              look="filled"
              label="Confirmer"
              about={attachmentTeacherName(entry)}
              onTap={deciding ? undefined : () => accept(entry)}
            />
            <TextButton
              look="outlined"
              label="Refuser"
              about={attachmentTeacherName(entry)}
              onTap={deciding ? undefined : () => refuse(entry)}
            />
          </div>
        )}
      </div>
    ))}
  </SectionCard>
);

/**
 * A missing headcount is written as 0, but a missing class name replaces the whole line, level and
 * headcount included.
 */
const requestedClass = ({ classe, niveau, effectif = 0 }: Received<AttachmentEntry>): string =>
  classe ? `${nameWithLevel(classe, niveau)} · ${counted(effectif, 'élève')}` : 'Classe introuvable';

function Attached(
  given: Decisions & {
    /** The school's present one. */
    year: string | undefined;
    /**
     * One inner list for each teacher, never empty: `attachedByTeacher` starts a group only with
     * its first class. The key and the heading rely on that when they read `entries[0]!`.
     */
    teachers: readonly (readonly Received<AttachmentEntry>[])[];
  },
) {
  const { teachers, year, decide, deciding } = given;
  const { navigator } = useRoute();
  const remove = (entry: Received<AttachmentEntry>) =>
    askText(navigator, {
      title: 'Retirer cette classe',
      text: `${attachmentTeacherName(entry)} — ${requestedClass(entry)}`,
      label: 'Motif (obligatoire)',
      confirm: 'Retirer',
      maxLength: 300,
      // `decide` is there because the button leading here is drawn only with it. Its rejection
      // becomes that of `send`, so the dialog learns why the removal did not go.
      send: (reason) => decide!(entry, 'REVOQUE', (api, id) => api.revokeAttachment(id, reason)),
    });
  return (
    <SectionCard title={`Enseignants rattachés (${teachers.length})`}>
      {teachers.length === 0 && <p className="body-text">Aucun enseignant rattaché.</p>}
      {teachers.map((entries) => (
        <div key={entries[0]!.id} className={css.block}>
          <p className="emphasis">{attachmentTeacherName(entries[0]!)}</p>
          {entries.map((entry) => (
            <div key={entry.id} className={css.class}>
              <p className="body-text">{frenchSpaces(attachedClass(entry, year))}</p>
              {decide && (
                <TextButton
                  label="Retirer"
                  about={[attachmentTeacherName(entry), entry.classe].filter(Boolean).join(', ')}
                  onTap={deciding ? undefined : () => remove(entry)}
                />
              )}
            </div>
          ))}
        </div>
      ))}
    </SectionCard>
  );
}

/** Classes of earlier years stay attached, often under the same name. */
function attachedClass(entry: Received<AttachmentEntry>, year: string | undefined): string {
  const { classe, niveau, annee_scolaire, decide_le, consentement_valide } = entry;
  // Written only where it tells something: with "2025-2026" as the present year, a class of
  // "2024-2025" gets " (2024-2025)" and one of the same year nothing. If the present year is
  // unknown, any class that has a year shows it.
  const ofYear = annee_scolaire && annee_scolaire !== year ? ` (${annee_scolaire})` : '';
  const since = `Rattachée le ${dateTimeLabel(decide_le)}`;
  // Consent has to be stated: a missing value adds the remark just as false does.
  const withoutNames = consentement_valide === true ? [] : ['partage nominatif non accepté'];
  return [...(classe ? [nameWithLevel(classe, niveau) + ofYear] : []), since, ...withoutNames].join(' · ');
}
