import { formatFullDate } from '../../../core/days';
import { isJsonMap, mapIn, numberIn, textOf, type JsonMap } from '../../../data/json';
import type { RecordKind } from '../module/contents';
import { disciplineLabel } from '../module/paths';
import { slotStatusLabel } from '../records/sessions';

/** What a record says, for a teacher who compares two versions of it. */
export function recordSummary(kind: string, donnees: JsonMap | undefined): string {
  if (!donnees) return 'contenu indisponible';
  const parts = summaries[kind as RecordKind]?.(donnees) ?? [textOf(donnees['texte']), day(donnees['date'])];
  return parts.filter(Boolean).join(' · ') || 'sans contenu';
}

type Parts = readonly (string | number | undefined)[];
const day = (value: unknown) => formatFullDate(textOf(value) ?? '');
const labelled = (label: string, text: string | number | undefined) => text && `${label} ${text}`;

const summaries: Partial<Record<RecordKind, (donnees: JsonMap) => Parts>> = {
  config_classe: ({ date_debut, date_rentree, organisation_pnapas, plans_session }) => [
    labelled('début le', day(date_debut)),
    labelled('rentrée le', day(date_rentree)),
    ...Object.entries(mapIn(organisation_pnapas)).map(
      ([discipline, group]) => `${disciplineLabel(discipline)} : groupe de niveau ${String(group).split('-').at(-1)}`,
    ),
    isJsonMap(plans_session) ? `${Object.keys(plans_session).length} semaine(s) aux objectifs modifiés` : '',
  ],
  groupe: ({ nom }) => [textOf(nom)],
  seance: ({ date, debut, discipline, source, statut, semaine_scolaire }) => [
    day(date),
    textOf(debut),
    disciplineLabel(textOf(discipline) ?? ''),
    labelled('séance', numberIn(mapIn(source)['ordre'])),
    slotStatusLabel(textOf(statut)),
    labelled('semaine scolaire', numberIn(semaine_scolaire)),
  ],
  fiche: ({ titre, modifications }) => [
    textOf(titre),
    ...Object.values(mapIn(mapIn(modifications)['cellules'])).map((text) => textOf(text)),
  ],
  bilan: ({ periode }) => [textOf(periode)],
};
