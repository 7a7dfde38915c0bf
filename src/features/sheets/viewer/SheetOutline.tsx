/*
 * Shows the content of one sheet for reading, without any way to change it. A notice on its state
 * comes first, then a card with the lines, headed by material and support where they are given.
 * Values pass through `cellText`, and `Told` leaves out those that come to nothing, so incomplete
 * content needs no special case.
 */
import { mapIn, type JsonMap } from '../../../data/json';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { initialCells } from '../model/cells';
import { cellText } from '../model/cellText';
import { writtenLabel } from '../model/labels';
import { mapsOf } from '../model/sheet';
import css from './SheetViewerScreen.module.css';

/** A sheet as it is read in class: whether it was checked and validated, what is needed, and its lines with all that is said in them. */
export function SheetOutline({ detail }: { detail: JsonMap }) {
  const content = mapIn(detail['contenu']);
  // Anything but this exact value, a missing one included, brings the alert. A sheet that passed
  // but is not validated gets neither notice.
  const isChecked = detail['audit_statut'] === 'AUDIT_PASS';
  const warning = cellText(content['avertissement_profil']);
  const rows = mapsOf(content['deroulement']);
  const { texts } = initialCells(content);
  // These belong to the header, not to a line, and appear inside the card; without lines they are
  // not shown.
  const [material, support] = [texts.get('en_tete.Materiels'), texts.get('en_tete.Support')];
  return (
    <>
      {!isChecked && <NoticeCard tone="alerte" message="À vérifier avant utilisation en classe." />}
      {isChecked && detail['validee'] === true && (
        <NoticeCard tone="succes" message="Conforme, aucun point à vérifier." />
      )}
      {warning && <NoticeCard tone="neutre" message={warning} />}
      {rows.length > 0 && (
        <SectionCard title="Déroulement">
          {(material || support) && (
            <div className={css.row}>
              <Told label="Matériel" value={material} />
              <Told label="Support" value={support} />
            </div>
          )}
          {rows.map(([index, row]) => (
            <div key={index} className={css.row}>
              <b>{frenchSpaces(cellText(row['phase']))}</b>
              <Told label="Situation" value={row['situation']} />
              <Told label="Consigne" value={row['consigne']} />
              <Told label="Production attendue" value={row['production']} />
              <Told label={writtenLabel(content)} value={row['trace_ecrite']} />
            </div>
          ))}
        </SectionCard>
      )}
    </>
  );
}

/** What was not determined is left out. */
function Told({ label, value }: { label: string; value: unknown }) {
  // Trimmed first, so a value of spaces alone becomes an empty string, for which React draws
  // nothing, not even the label.
  const text = cellText(value).trim();
  return (
    text && (
      <p>
        <b>{label}</b>
        {frenchSpaces(` : ${text}`)}
      </p>
    )
  );
}
