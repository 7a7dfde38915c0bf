/*
 * Shows the committee offices that a director has received, one card for each. A single load feeds
 * the page: until it has an answer, the waiting view stands there alone, then come the export
 * buttons, a notice if the list is empty, and the offices with their members. The page's refresh
 * and the waiting view's retry call the same reload.
 */
import { Users } from 'lucide';
import { Fragment } from 'react';
import type { Received } from '../../../api/answerForm';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { committeeMemberGroups } from '../../../core/committees';
import type { OfficeMember } from '../../../core/directorAnswers';
import { readMemberSignature, signatureRatio } from '../../../core/signature';
import { valueAt } from '../../../core/valueAt';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { SignaturePreview } from '../../../ui/signature/SignaturePreview';
import { useLoaded } from '../../../ui/states/useLoaded';
import { PersonnelExportButtons } from '../documents/PersonnelExportButtons';
import { directorStatus, AwaitedAnswer, DirectorNotice, dateTimeLabel, type Establishment } from '../../direction';
import css from './staff.module.css';

/** The offices of the school's committees, as their leaders sent them. */
export default function CommitteeOfficesScreen({ school }: { school: Establishment }) {
  const { api } = useApp().service(directorStatus);
  const { value: data, failure, retry } = useLoaded(() => api.fetchCommitteeOffices(), { reasonOf: directorErrorText });
  // The defaults let the render below run before there is an answer: offices is then an empty list
  // and nothing is mapped. The empty notice tests data as well, or it would show during loading.
  const { annee_scolaire: year = '', bureaux: offices = [] } = data ?? {};
  // A group's heading is written where a member's categorie differs from that of the member
  // before; the first one is compared with undefined. Members must therefore arrive grouped: the
  // order A, B, A would print heading A twice.
  return (
    <Page header={<ScreenHeader title="Bureaux des activités" />} onRefresh={retry}>
      {!data && <AwaitedAnswer failure={failure} onRetry={retry} />}
      {data && (
        <SectionCard title={`Documents ${year}`}>
          <PersonnelExportButtons document="bureaux" formats={['PDF', 'DOCX']} school={school} year={year} />
        </SectionCard>
      )}
      {data && offices.length === 0 && (
        <DirectorNotice
          icon={Users}
          text={`Aucun bureau reçu pour ${year}. Les responsables d'activité l'envoient depuis l'écran Bureau de leur activité (« Envoyer au directeur »).`}
        />
      )}
      {offices.map((office, index) => (
        <SectionCard key={index} title={office.libelle ?? ''}>
          <p className="body-text">
            {`Responsable : ${office.responsable || '—'} · envoyé le ${dateTimeLabel(office.envoye_le)}`}
          </p>
          {(office.membres ?? []).map((member, place, members) => (
            <Fragment key={place}>
              {member.categorie !== members[place - 1]?.categorie && (
                <h3 className={`title ${css.group}`}>{valueAt(committeeMemberGroups, member.categorie ?? '') ?? ''}</h3>
              )}
              <MemberRow member={member} />
            </Fragment>
          ))}
        </SectionCard>
      ))}
    </Page>
  );
}

function MemberRow({
  member: { fonction, nom, classe, contact, signature: stored },
}: {
  member: Received<OfficeMember>;
}) {
  // Where the reader yields nothing, the row is drawn without a picture.
  const signature = readMemberSignature(stored);
  // Missing and empty parts are dropped first, so a contact alone has no separator, and with
  // neither part the paragraph is left out.
  const details = [classe, contact].filter(Boolean).join(' · ');
  return (
    <div className={css.member}>
      <div>
        <p className="body-text">{fonction}</p>
        <p className="emphasis">{nom || '—'}</p>
        {details && <p className="body-text">{details}</p>}
      </div>
      {signature && <SignaturePreview signature={signature} width={signatureHeight * signatureRatio} />}
    </div>
  );
}
/**
 * Declared below MemberRow but read only when a row renders, after the module has run. The
 * preview's width is 80 times signatureRatio.
 */
const signatureHeight = 80;
