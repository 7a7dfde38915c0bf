import { isJsonMap, type JsonMap } from '../../../data/json';
import type { SheetCorrections } from './corrections';
import { contentColumns, headerOf, mapsOf, rankOf, type LessonSheet, type ProcedureRow } from './sheet';

/** The sheet as the teacher corrected it. Its lines keep the rank by which later corrections know them. */
export function applyCorrections(sheet: LessonSheet, corrections: SheetCorrections): LessonSheet {
  if (Object.keys(corrections).length === 0) return sheet;
  const { en_tete, habiletes_contenus, titres_parties } = corrections;
  const corrected: JsonMap = { ...sheet };
  if (en_tete) corrected['en_tete'] = { ...headerOf(sheet), ...en_tete };
  if (titres_parties)
    corrected['titres_parties'] = {
      ...(isJsonMap(sheet['titres_parties']) ? sheet['titres_parties'] : {}),
      ...titres_parties,
    };
  if (habiletes_contenus && Array.isArray(sheet['habiletes_contenus']))
    corrected['habiletes_contenus'] = sheet['habiletes_contenus'].map((entry: unknown, index) =>
      isJsonMap(entry) ? { ...entry, ...habiletes_contenus[index] } : entry,
    );
  if (Array.isArray(sheet['deroulement'])) corrected['deroulement'] = procedure(sheet['deroulement'], corrections);
  return corrected;
}

/** A line that begins as another one: a copy of it, or only its place in the lesson. */
export function addedRow(source: ProcedureRow, rank: number, copy: boolean): ProcedureRow {
  const { debut_sous_etape: _start, decalage_libelle: _shift, ...row } = source;
  if (copy) return { ...row, rang_origine: rank };
  const { images: _images, images_situation: _situation, ...kept } = row;
  const empty: JsonMap = { ...kept };
  for (const column of contentColumns) if (column in empty) empty[column] = '';
  return { ...empty, rang_origine: rank };
}

function procedure(rows: readonly unknown[], corrections: SheetCorrections): unknown[] {
  const { deroulement = {}, lignes_ajoutees, lignes_supprimees, ordre_deroulement } = corrections;
  const byRank = corrections.cles_deroulement === 'rang_origine';
  const restructured = lignes_ajoutees ?? lignes_supprimees ?? ordre_deroulement ?? corrections.debuts_sous_etapes;
  if (!restructured)
    return rows.map((row, index) =>
      isJsonMap(row) ? { ...row, ...deroulement[byRank ? rankOf(row, index) : index] } : row,
    );

  const originals = mapsOf(rows).map(([index, row]) => [rankOf(row, index), row] as const);
  const lines = new Map<number, ProcedureRow>(originals);
  const order = originals.map(([rank]) => rank);
  const added = Object.entries(lignes_ajoutees ?? {}).map(([rank, from]) => [Number(rank), from] as const);
  for (const [rank, { source, copie }] of added.toSorted(([one], [other]) => one - other)) {
    if (!lines.has(source)) continue;
    lines.set(rank, addedRow(lines.get(source)!, rank, copie));
    order.splice(order.indexOf(source) + 1, 0, rank);
  }
  const shown = inOrder(order, ordre_deroulement).filter((rank) => !lignes_supprimees?.includes(rank));
  return shown.map((rank) => {
    const start = corrections.debuts_sous_etapes?.[rank];
    const place = start === undefined ? -1 : shown.indexOf(start);
    const { decalage_libelle, ...row } = { ...lines.get(rank), ...deroulement[rank] };
    const shift =
      place < 0 ? { ...(decalage_libelle === undefined ? {} : { decalage_libelle }) } : { debut_sous_etape: place };
    return { ...row, ...shift, rang_origine: rank };
  });
}

/** A line that the wanted order does not name stays behind the one that it followed. */
function inOrder(ranks: readonly number[], wanted: readonly number[] | undefined): number[] {
  if (!wanted) return [...ranks];
  const order = wanted.filter((rank) => ranks.includes(rank));
  ranks.forEach((rank, index) => {
    if (!order.includes(rank)) order.splice(index === 0 ? 0 : order.indexOf(ranks[index - 1]!) + 1, 0, rank);
  });
  return order;
}
