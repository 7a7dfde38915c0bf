/*
 * Shows a director the school's staff list and what is still missing from it. One load supplies
 * the heading card, the exports, the staff lines and the classes without a sheet; until it has an
 * answer, only the waiting view is shown. Two actions can make that answer out of date, saving the
 * heading and visiting one's own sheet, and both end in the same reload.
 */
import type { Received } from '../../../api/answerForm';
import type { StaffAnswer } from '../../../core/directorAnswers';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { useLoaded } from '../../../ui/states/useLoaded';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { PersonnelExportButtons } from '../documents/PersonnelExportButtons';
import { directorStatus, AwaitedAnswer, type Establishment } from '../../direction';
import { SchoolHeaderCard } from './SchoolHeaderCard';
import css from './staff.module.css';
import { personText, positionText, staffTitle } from './staffTexts';

/** The school's staff, from the sheets that teachers sent. */
export default function StaffListScreen({ school }: { school: Establishment }) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { value: staff, failure, retry } = useLoaded(() => api.fetchStaff(), { reasonOf: directorErrorText });
  const openMySheet = async () => {
    // The reload waits for open to settle: started before, it would fetch a list that cannot yet
    // hold what is entered on the sheet.
    await app.navigator.open(routes.personnelSheet);
    // Done whether or not the sheet was changed, since the result of open is not looked at.
    void retry();
  };
  return (
    <Page header={<ScreenHeader title="Liste nominative du personnel" />} onRefresh={retry}>
      {staff ? (
        <>
          <SchoolHeaderCard staff={staff} onChanged={retry} />
          <SectionCard title={`Documents ${staff.annee_scolaire ?? ''}`}>
            <PersonnelExportButtons
              document="liste_nominative"
              formats={['PDF', 'XLSX', 'DOCX']}
              school={school}
              year={staff.annee_scolaire}
            />
          </SectionCard>
          <Staff staff={staff} />
          <MissingSheets staff={staff} />
          <SectionCard title="Votre propre ligne">
            <p className="body-text">
              Vous figurez aussi sur la liste&nbsp;: remplissez et envoyez votre fiche comme vos enseignants.
            </p>
            <div className={css.buttons}>
              <TextButton look="outlined" label="Ma fiche" onTap={openMySheet} />
            </div>
          </SectionCard>
        </>
      ) : (
        <AwaitedAnswer failure={failure} onRetry={retry} />
      )}
    </Page>
  );
}

/**
 * Prints the lines in the order received, each with the numero it carries; nothing is sorted or
 * numbered here. The card's title takes its figures from the answer's totals, not from counting
 * these lines.
 */
function Staff({ staff }: { staff: Received<StaffAnswer> }) {
  // Null and undefined both become an empty list, which shows the hint in place of lines.
  const lines = staff.lignes ?? [];
  return (
    <SectionCard title={staffTitle(staff)}>
      {lines.length === 0 && (
        <p className="body-text">
          {frenchSpaces(
            "Aucune fiche reçue pour l'instant. Les enseignants l'envoient depuis « Ma fiche du personnel ».",
          )}
        </p>
      )}
      {lines.map((line, index) => (
        <div key={index} className={css.line}>
          <p className="emphasis">{`${line.numero}. ${line.nom}`}</p>
          <p className="body-text">{positionText(line)}</p>
          <p className="body-text">{frenchSpaces(personText(line))}</p>
        </div>
      ))}
    </SectionCard>
  );
}

/**
 * With no such class the whole card is left out. The count in the title is the length of this
 * list. The teacher is optional: { classe: 'CM2' } reads "CM2", and with the teacher KONE it reads
 * "CM2 — KONE"; an entry without a class name begins with "Classe".
 */
function MissingSheets({ staff: { sans_fiche: missing = [] } }: { staff: Received<StaffAnswer> }) {
  if (missing.length === 0) return null;
  return (
    <SectionCard title={`Classes rattachées sans fiche (${missing.length})`}>
      <p className="body-text">
        {frenchSpaces(
          "Ces enseignants n'ont pas encore envoyé leur fiche : rappelez-leur « Espace Directeur > Ma fiche du personnel ».",
        )}
      </p>
      <ul className={css.missing}>
        {missing.map(({ classe, enseignant }, index) => (
          <li key={index}>{`${classe ?? 'Classe'}${enseignant ? ` — ${enseignant}` : ''}`}</li>
        ))}
      </ul>
    </SectionCard>
  );
}
