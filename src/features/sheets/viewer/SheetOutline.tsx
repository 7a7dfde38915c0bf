import { mapIn, type JsonMap } from '../../../data/json';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { cellText } from '../model/cellText';
import { mapsOf } from '../model/sheet';
import css from './SheetViewerScreen.module.css';

/** What a sheet says in short: whether it was checked, and its lines. */
export function SheetOutline({ detail }: { detail: JsonMap }) {
  const content = mapIn(detail['contenu']);
  const isChecked = detail['audit_statut'] === 'AUDIT_PASS';
  const warning = cellText(content['avertissement_profil']);
  const rows = mapsOf(content['deroulement']);
  return (
    <>
      <NoticeCard
        tone={isChecked ? 'succes' : 'alerte'}
        message={isChecked ? 'Conforme, aucun point à vérifier.' : 'À vérifier avant utilisation en classe.'}
      />
      {warning && <NoticeCard tone="neutre" message={warning} />}
      {rows.length > 0 && (
        <SectionCard title="Déroulement">
          {rows.map(([index, row]) => (
            <div key={index} className={css.row}>
              <b>{frenchSpaces(cellText(row['phase']))}</b>
              <Told label="Consigne" value={row['consigne']} />
              <Told label="Production attendue" value={row['production']} />
            </div>
          ))}
        </SectionCard>
      )}
    </>
  );
}

/** What was not determined is left out. */
function Told({ label, value }: { label: string; value: unknown }) {
  const text = cellText(value).trim();
  return text && <p>{frenchSpaces(`${label} : ${text}`)}</p>;
}
