/*
 * Tells the director where the report stands, from the last result held in the state of the
 * editing. Above come the status and the server's version, then the notices that apply. In a
 * conflict a card offers the two versions, and its buttons hand the decision to keepMine or
 * takeServers, whose outcome returns through the same state.
 */
import { BadgeCheck, CloudOff } from 'lucide';
import { useEffect, useRef } from 'react';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ReportStatusChip } from '../../../ui/texts/ReportStatusChip';
import { reportDateText } from '../document/reportTexts';
import { isReportFinalised, reportStatusLabel } from '../store/loadResult';
import css from './editor.module.css';
import { keepMine, takeServers } from './editorActions';
import type { ReportEditing } from './reportEditing';

/** Above the sections: where the report stands, and what the director should know or decide. */
export function ReportState({ editing }: { editing: ReportEditing }) {
  const { result } = useNotifier(editing.state);
  // These are independent of each other, so several notices can stand together, such as offline
  // with an error. The alerts are the exception: a finalised report shows its success notice in
  // their place. A server report without a version number counts as version 1, and before there is
  // a server report no version is shown.
  const { serverReport, offline, conflict, error, alerts } = result;
  return (
    <>
      <div className={css.status}>
        <ReportStatusChip status={reportStatusLabel(result)} />
        {serverReport && <span className="body-text">Version {serverReport.version ?? 1}</span>}
      </div>
      {offline && (
        <NoticeCard
          tone="neutre"
          icon={CloudOff}
          message="Hors connexion : vos modifications sont gardées sur cet appareil et seront envoyées au retour de la connexion."
        />
      )}
      {conflict && <ConflictCard editing={editing} message={conflict.message} />}
      {error && <NoticeCard tone="alerte" message={error} />}
      {isReportFinalised(result) && (
        <NoticeCard
          tone="succes"
          icon={BadgeCheck}
          message={`Rapport finalisé le ${reportDateText(serverReport?.finalise_le)} : il ne se modifie plus. « Corriger » crée une nouvelle version ; celle-ci reste conservée.`}
        />
      )}
      {!isReportFinalised(result) && alerts.length > 0 && <NoticeCard tone="neutre" message={alerts.join('\n')} />}
      {serverReport?.motif_correction && (
        <p className={css.correction}>{frenchSpaces(`Version corrigée : ${serverReport.motif_correction}`)}</p>
      )}
    </>
  );
}

/**
 * An empty message gives way to a general sentence, so the card never stands without a reason.
 */
function ConflictCard({ editing, message }: { editing: ReportEditing; message: string }) {
  const route = useRoute();
  // While the editing is busy both buttons lose their action, so a second decision cannot be sent
  // from here before the first is settled.
  const { busy } = useNotifier(editing.state);
  const card = useRef<HTMLDivElement>(null);
  // With no dependencies this runs once, when the card appears; a later message in the same card
  // does not move the page again. React sets the ref before effects run, so the card is there.
  useEffect(() => {
    // « Enregistrer » asks for a decision that stands far above; whoever is typing finds it later
    if (!document.activeElement?.matches('input, textarea')) card.current!.scrollIntoView({ block: 'center' });
  }, []);
  return (
    <div ref={card}>
      <SurfaceCard>
        <p className={css.strong}>{frenchSpaces(message || 'Le rapport a changé sur le serveur.')}</p>
        <p className="body-text">
          {frenchSpaces(
            "Votre version est gardée sur cet appareil. Choisissez celle qui doit être retenue ; l'autre reste conservée. La vôtre reprend ce que l'autre appareil a rempli ailleurs dans le rapport.",
          )}
        </p>
        <div className={css.choices}>
          <TextButton
            look="filled"
            label="Garder ma version"
            onTap={busy ? undefined : () => keepMine(editing, route)}
            testId="rm_garder_ma_version"
          />
          <TextButton
            look="outlined"
            label="Prendre celle du serveur"
            onTap={busy ? undefined : () => takeServers(editing, route)}
            testId="rm_prendre_serveur"
          />
        </div>
      </SurfaceCard>
    </div>
  );
}
