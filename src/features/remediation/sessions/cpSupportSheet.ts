/*
 * Builds the lesson sheet of a CP support session from a model of the guide and the groups of the
 * class. cpSheetModels finds the models for a level and discipline; buildCpSupportSheet fills in
 * header, skills and origin, and stepsOf turns the phases into steps. cpPhaseSection decides from
 * a phase's name which part of the lesson it belongs to.
 */
import { RuleError } from '../../../core/errors';
import type { CpSheetModel, PnapasGuide } from '../guides/guide';
import { findCpAcquisition } from '../guides/lookups';
import { disciplineLabel } from '../module/paths';
import {
  assembleSheetContent,
  namesOfGroups,
  type PnapasSheetContent,
  type SheetGroup,
  type SheetRequest,
  type SheetStep,
} from './sheetContent';
import { dayOfHeader, documentReferencesText, materialText, provenanceMentions } from './sheetTexts';

/** What a class of CP can be given for a discipline, in the guide's order. */
export const cpSheetModels = ({ soutien }: PnapasGuide, level: string, discipline: string): readonly CpSheetModel[] =>
  soutien.fiches.filter((model) => model.niveau === level.toUpperCase() && model.discipline === discipline);

/** A model of the guide, with the groups of the class in place of its own. */
export function buildCpSupportSheet(request: Omit<SheetRequest<CpSheetModel>, 'edits'>): PnapasSheetContent {
  const { guide, discipline, level, header, groups, session: model } = request;
  // Stops before anything is assembled, so no empty sheet is made for this pair.
  if (level === 'CP2' && discipline === 'mathematiques')
    throw new RuleError('Mathématiques CP2 : aucune ressource documentée, aucune fiche ne peut être proposée.');
  const label = disciplineLabel(discipline);
  // Ids that the guide does not know are dropped without an error: the empty array adds nothing to
  // the result.
  const acquisitions = (model.acquisitions_ids ?? []).flatMap((id) => findCpAcquisition(guide, id) ?? []);
  return assembleSheetContent({
    level,
    title: `SOUTIEN PNAPAS – ${label.toUpperCase()} ${level}`,
    steps: stepsOf(model, groups),
    header: {
      Theme: model.theme ?? '',
      Position: `Soutien PNAPAS – ${label}`,
      Seance: `${model.seance ?? ''} : ${model.titre}`,
      Support: '',
      Materiels: materialText(model.materiel),
      Documents: documentReferencesText(model.references),
      Duree: `${model.duree_minutes} min`,
      ...dayOfHeader(header),
    },
    skills: [
      { habilete: 'Objectif', contenu: model.objectif ?? '' },
      ...acquisitions.map(({ libelle }) => ({ habilete: 'Acquisition visée', contenu: libelle })),
    ],
    origin: {
      ...{ parcours: 'soutien_cp', discipline, ressource_id: model.id, ressource_version: guide.version },
      ...{ provenance: model.provenance, groupes: namesOfGroups(groups) },
      mentions: [
        ...provenanceMentions(model.provenance),
        'Durées internes proposées : les documents sources ne fixent pas la durée totale des activités.',
      ],
    },
  });
}

const stepsOf = (model: CpSheetModel, groups: readonly SheetGroup[]): SheetStep[] =>
  model.phases.flatMap(({ nom, action_enseignant: consigne = '', duree, tache_eleves: production = '' }, index) => {
    // The position matters too: a first phase without a telling name opens the lesson.
    const section = cpPhaseSection(nom, index === 0);
    if (section !== development || !nom.toLowerCase().includes('diff'))
      return [{ phase: `${section} : ${nom}`, consigne, modalite: `${duree} min`, production }];
    // A differentiated phase becomes one step for the phase itself and one for each group of the
    // model. Groups are matched by place, not by code: the class's second group takes the second
    // group's task, and where the class has fewer, the model's own name or code is used.
    return [
      { phase: `${section} : Étape : ${nom} (${duree} min)`, consigne },
      ...model.groupes.map((group, place) => ({
        phase: `${section} : ${groups[place]?.nom ?? group.nom ?? group.code}`,
        consigne: group.aide ?? '',
        modalite: 'Groupe de besoins',
        production: `${group.tache ?? ''}\nÀ observer : ${group.trace ?? ''}`,
      })),
    ];
  });

const development = 'II - Développement';

/** The part of the lesson that a phase belongs to, by its name. */
export function cpPhaseSection(name: string, isFirst: boolean): string {
  // The tests run in order, and the first match wins. A first phase named 'Bilan' therefore goes
  // to the evaluation, not to the presentation.
  const says = (...words: readonly string[]) => words.some((word) => name.toLowerCase().includes(word));
  if (says('différenci', 'differenci')) return development;
  if (says('vérification', 'verification', 'bilan')) return 'III - Évaluation';
  return isFirst || says('situation', 'démonstration') ? 'I - Présentation' : development;
}
