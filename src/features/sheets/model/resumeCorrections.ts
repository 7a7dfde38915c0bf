import { isJsonMap, mapIn } from '../../../data/json';
import { applyCorrections, deletedRanks } from './applyCorrections';
import { mergeCorrections, type SheetCorrections } from './corrections';
import type { SheetDraft } from './draft';
import { sheetOf, type GenerationAnswer } from './generation';
import { rankOf } from './sheet';

type Answer = Pick<GenerationAnswer, 'data'>;

/**
 * The sheet in which they are taken up again. Lines that they bring back, or to which they add others, stand there, though
 * what is kept deletes them.
 */
export function sheetToResume(answer: Answer, { lignes_retablies = [], lignes_ajoutees = {} }: SheetCorrections) {
  const { origine, modifications } = answer.data ?? {};
  const needed = [...lignes_retablies, ...Object.values(lignes_ajoutees).map(({ source }) => source)];
  return needed.length > 0 && isJsonMap(origine) && isJsonMap(modifications)
    ? applyCorrections(origine, mergeCorrections(modifications, { lignes_retablies: needed }))
    : sheetOf(answer);
}

/** Puts corrections that an earlier opening could not save back into the sheet. What no longer fits is left out. */
export function resumeCorrections(draft: SheetDraft, corrections: SheetCorrections, answer: Answer = {}): void {
  const { model } = draft;
  const { en_tete, habiletes_contenus, titres_parties, deroulement } = corrections;
  const gone = deletedRanks(corrections.depuis_origine ? {} : mapIn(answer.data?.['modifications']));
  const rows = new Map(model.order.map((row) => [rankOf(model.rows[row] ?? {}, row), row]));
  const placeOf = (rank: number) => model.order.indexOf(rows.get(rank) ?? -1);

  const added = Object.entries(corrections.lignes_ajoutees ?? {}).map(([rank, from]) => [Number(rank), from] as const);
  for (const [rank, { source, copie }] of added.toSorted(([one], [other]) => one - other)) {
    // Where its line is gone, it stands behind another one: what was typed in it is not lost
    const place = Math.max(placeOf(source), 0);
    if (!rows.has(rank) && draft.addRowAfter(place, copie, rank)) rows.set(rank, model.order[place + 1]!);
  }
  for (const rank of corrections.lignes_supprimees ?? []) draft.deleteRow(placeOf(rank));
  for (const rank of rows.keys())
    if (gone.has(rank) && !corrections.lignes_retablies?.includes(rank)) draft.deleteRow(placeOf(rank));

  const starts = new Map<number, number>();
  for (const [head, start] of Object.entries(corrections.debuts_sous_etapes ?? {}))
    starts.set(rows.get(Number(head)) ?? -1, rows.get(start) ?? -1);

  for (const [key, cells] of Object.entries(deroulement ?? {})) {
    const row = rows.get(Number(key)); // a place in the sheet as it was generated is a rank too
    if (row === undefined) continue;
    for (const [field, text] of Object.entries(cells))
      if (typeof text === 'string') draft.edit(`der.${row}.${field}`, text);
      else starts.set(row, rows.get(text) ?? -1);
  }
  for (const [field, text] of Object.entries(en_tete ?? {}))
    draft.edit(`en_tete.${field}`, field === 'Seance' ? text.replace(`${draft.session} : `, '') : text);
  for (const [index, cells] of Object.entries(habiletes_contenus ?? {}))
    for (const [field, text] of Object.entries(cells)) draft.edit(`hab.${index}.${field}`, text);
  for (const [part, text] of Object.entries(titres_parties ?? {})) draft.edit(`parties.${part}`, text);

  draft.arrange(corrections.ordre_deroulement?.flatMap((rank) => rows.get(rank) ?? []) ?? model.order, starts);
  draft.resumed(corrections, gone);
}
