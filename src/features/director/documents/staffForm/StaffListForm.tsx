/*
 * Lets the director complete the staff list with the figures it lacks, and exports the result as a
 * PDF or DOCX form. The list comes from the backend, while the figures live on the phone under the
 * school year; each field writes its own figure as it is typed. An export fetches the list again,
 * joins the figures to the fresh lines and sends both to be made into a document. The fields and
 * the export meet only in the typedFigures service, so this screen holds no copy of the figures to
 * submit.
 */
import type { Received } from '../../../../api/answerForm';
import type { StaffAnswer, StaffMember } from '../../../../core/directorAnswers';
import { IdCard } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../../api/directorApi';
import { useApp } from '../../../../app';
import { networkErrorMessage } from '../../../../core/failureMessages';
import { SectionCard } from '../../../../ui/cards/SectionCard';
import { TextField } from '../../../../ui/fields/TextField';
import { useRoute } from '../../../../ui/navigator';
import { Page } from '../../../../ui/pages/Page';
import { ScreenHeader } from '../../../../ui/pages/ScreenHeader';
import { useLoaded } from '../../../../ui/states/useLoaded';
import { directorStatus, AwaitedAnswer, DirectorNotice, type Establishment } from '../../../direction';
import css from '../documents.module.css';
import { ExportFormatButtons } from '../ExportFormatButtons';
import { useSchoolExport, type ExportFormat } from '../useSchoolExport';
import { columns, figureColumns, personKey, typedFigures, type FigureColumn } from './staffFigures';

/** The school's pyramid: the staff list, and the figures that only the director knows. */
export default function StaffListForm({ school }: { school: Establishment }) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { run, running } = useSchoolExport(school);
  const { value: staff, failure, retry } = useLoaded(() => api.fetchStaff(), { reasonOf: directorErrorText });
  // Everything that can fail in `fetch`, the second reading of the list included, happens inside
  // `run`, which shows the failure and frees the buttons again.
  const exportForm = (format: ExportFormat) =>
    run({
      document: 'fiche4',
      format,
      // The figures go by the lines' numbers, which another sheet may have moved since the list was shown.
      fetch: async () => {
        // Suppose a person shown as number 4 has become number 5 since. Figures are looked up by
        // person and then keyed by the number in this answer, so they go out under 5; with the
        // list on screen they would land on whoever is now number 4.
        const { lignes, annee_scolaire }: Received<StaffAnswer> = await api.fetchStaff();
        return api.exportDocument('fiche4', format, {
          saisie: app
            .service(typedFigures)(annee_scolaire)
            .staffFormSaisie(lignes ?? []),
        });
      },
    });
  // Empty both before the answer and for a school without staff; the notice below therefore also
  // checks `staff`. Cards are keyed by person and position together, since two lines may give the
  // same personKey.
  const lines = staff?.lignes ?? [];
  return (
    <Page header={<ScreenHeader title="Fiche 4 : pyramide de l'école" />}>
      {!staff && <AwaitedAnswer failure={failure} onRetry={retry} />}
      {staff && (
        <SectionCard>
          <p className="body-text">
            Remplie automatiquement depuis la liste nominative du personnel&nbsp;: classe, effectif total sous le
            niveau, matricule, nom, emploi (IO, IA ou IAS), sexe et fonction. Complétez ci-dessous ce que la liste ne
            contient pas. L'émargement reste à signer à la main.
          </p>
          <ExportFormatButtons document="fiche4" formats={['PDF', 'DOCX']} running={running} onExport={exportForm} />
        </SectionCard>
      )}
      {staff && lines.length === 0 && (
        <DirectorNotice
          icon={IdCard}
          text="Aucune fiche du personnel reçue : les enseignants l'envoient depuis leur profil."
        />
      )}
      {lines.map((line, index) => (
        <SectionCard key={`${personKey(line)}|${index}`} title={String(line.nom ?? '')}>
          <p className="body-text">
            {[line.classe_tenue, line.emploi, line.fonction, `effectif ${line.total ?? '-'}`]
              .filter(Boolean)
              .join(' · ')}
          </p>
          <div className={css.figures}>
            {columns.map((column) => (
              <FigureField key={column} year={staff?.annee_scolaire} line={line} column={column} />
            ))}
          </div>
        </SectionCard>
      ))}
    </Page>
  );
}

interface FigureFieldProps {
  /**
   * School year of the list, which selects the set of figures that is read and written.
   */
  year: string | undefined;
  line: Received<StaffMember>;
  column: FigureColumn;
}
/**
 * One figure of one person. The field holds the text exactly as typed, while TypedFigures stores
 * it trimmed: after " 2 " the field still shows the spaces and the store holds "2".
 */
function FigureField({ year, line, column }: FigureFieldProps) {
  const figures = useApp().service(typedFigures)(year);
  const { showTimedMessage } = useRoute();
  // Read once, when the field is mounted: the typed figure if there is one, else the column's
  // usual value. Later keystrokes are not read back, so trimming never alters the text under the
  // cursor.
  const [text, setText] = useState(() => figures.staffFieldValue(line, column));
  const type = (typed: string) => {
    setText(typed);
    // TypedFigures changes its memory before it waits for the save, so a failed write loses
    // nothing until the app closes, and an export still has the figure. The catch is needed
    // because the field does not wait for this promise.
    figures.type(line, column, typed).catch((failure: unknown) => showTimedMessage(networkErrorMessage(failure)));
  };
  return (
    <TextField
      outlined
      label={figureColumns[column][0]}
      value={text}
      onChange={type}
      testId={`f4_${personKey(line)}_${column}`}
    />
  );
}
