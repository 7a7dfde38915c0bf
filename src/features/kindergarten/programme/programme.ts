import type { KindergartenLevel } from '../../../core/levels';
import type { JsonMap } from '../../../data/json';
import { disciplinePlace } from './disciplines';
import { lessonSkillsAndContents } from './lessonSkillsAndContents';
import { sourceTitle } from './sourceText';

/** A list that the programme may leave out. */
export type List<T> = readonly T[] | null | undefined;

/** The programme's own words, marks of the printed guide included: show them through `sourceText.ts`. */
export type SourceText = string | number | null | undefined;

/** One discipline of one section. */
export interface ProgrammeBase {
  readonly section: string;
  readonly discipline_code: string;
  readonly discipline: string;
  readonly lecons?: List<Lesson>;
  readonly competences?: List<{ readonly id: string; readonly libelle_source: SourceText }>;
  readonly themes?: List<{ readonly id: string; readonly competence_id: string; readonly libelle_source: SourceText }>;
  readonly progressions?: List<{ readonly references?: unknown; readonly tableau_source?: List<List<SourceText>> }>;
  readonly seances_explicitement_nommees?: List<NamedSession>;
  readonly activites_guide?: List<GuideActivity>;
}

export interface Lesson {
  readonly id: string;
  readonly numero_source?: SourceText;
  readonly titre_source: SourceText;
  readonly entete_source?: SourceText;
  readonly competence_id?: string;
  readonly theme_id?: string;
  readonly nombre_seances_programme?: string | number;
  /** Which column of a table holds what. */
  readonly attendus_colonnes_logiques?: List<{
    readonly reference?: { readonly tableau_id?: string | number } | null;
    readonly colonnes_tableau_extrait?: { readonly habiletes?: unknown; readonly contenus?: unknown } | null;
    readonly habiletes_source?: List<SourceText>;
    readonly contenus_source?: List<SourceText>;
  }>;
  readonly habiletes_contenus?: List<{
    readonly tableau_id?: string | number;
    readonly lignes_source?: List<readonly SourceText[]>;
  }>;
}

export interface NamedSession {
  readonly id: string;
  readonly lecon_id?: string;
  /** The lesson that it probably belongs to, where none is certain. */
  readonly candidat_lecon_id?: string;
  readonly libelle_source: SourceText;
  readonly reference?: unknown;
}

export interface GuideActivity {
  readonly id: string;
  /** The heading of the lesson that it belongs to. */
  readonly lecon_entete_source: SourceText;
  readonly contenus_source?: SourceText;
  readonly supports_source?: SourceText;
  readonly consignes_source?: SourceText;
}

export interface Method {
  readonly id: string;
  readonly discipline: string;
  readonly activite: string;
  readonly etapes?: List<string>;
  /** In place of these where a section has its own: what suits five years is too much for three. */
  readonly etapes_par_section?: Readonly<Partial<Record<KindergartenLevel, List<string>>>> | null;
}

export const stepsOfMethod = ({ etapes, etapes_par_section: own }: Method, section: KindergartenLevel) =>
  own?.[section] ?? etapes ?? [];

export interface DayPlan {
  readonly section: string;
  readonly jour: string;
  readonly creneaux?: List<{ readonly debut: string; readonly fin: string; readonly activite_source: string }>;
}

/** What a ready-made sheet proposes for one session. */
export interface SessionProposal {
  readonly seance_id: string;
  readonly niveau: string;
  readonly discipline: string;
  readonly lecon_id: string;
  readonly activite_id?: string;
  readonly methode_id?: string;
  readonly duree?: string;
  readonly materiel?: string;
  /** Which lines of its lesson's table are learnt in it, counted from 1; all of them where it doesn't say. */
  readonly lignes_habiletes?: List<number>;
  readonly textes_proposes?: List<{ readonly titre: string; readonly texte: string }>;
  /** The asset of the pupils' sheet, a PDF. */
  readonly feuille_eleve?: string;
}

/** The two documents as they are stored and published. */
export interface ProgrammeDocuments {
  readonly referentiel: {
    readonly version?: string;
    readonly bases?: List<ProgrammeBase>;
    readonly planning?: { readonly planning?: List<DayPlan> };
    readonly methodologies?: { readonly methodes?: List<Method> };
    readonly supports?: {
      readonly textes_identifies?: List<{ readonly section: string; readonly titre: string; readonly texte?: string }>;
    };
    readonly modeles?: { readonly modeles?: List<JsonMap> };
    readonly inventaire?: {
      readonly documents?: List<{
        readonly id: string;
        readonly titre: string;
        readonly document_canonique_id?: string;
      }>;
    };
  };
  readonly propositions: { readonly fiches?: List<SessionProposal> };
}

/** A lesson as observations name it, with what may be observed in it. */
export interface LessonSummary {
  readonly id: string;
  readonly title: string;
  readonly skills: readonly string[];
}

/** The programme of the three sections. Everyone reads the same one: it is never altered. */
export class KindergartenReferential {
  /** By session; a year has hundreds. */
  #proposals: ReadonlyMap<string, SessionProposal> | undefined;
  constructor(readonly documents: ProgrammeDocuments) {}

  get version(): string | undefined {
    return this.documents.referentiel.version;
  }
  get bases(): readonly ProgrammeBase[] {
    return this.documents.referentiel.bases ?? [];
  }
  /** In the order of every choice of a discipline. */
  basesOf(section: KindergartenLevel): ProgrammeBase[] {
    const place = (base: ProgrammeBase) => disciplinePlace(base.discipline_code);
    return this.bases.filter((base) => base.section === section).sort((one, other) => place(one) - place(other));
  }
  /** Nothing where the section has no such discipline. */
  baseOfSectionDiscipline(section: KindergartenLevel, discipline: string): ProgrammeBase | undefined {
    return this.bases.find((base) => base.section === section && base.discipline_code === discipline);
  }
  lessonsOfSectionDiscipline(section: KindergartenLevel, discipline: string): readonly Lesson[] {
    return this.baseOfSectionDiscipline(section, discipline)?.lecons ?? [];
  }
  lessonSummaries(section: KindergartenLevel, discipline: string): LessonSummary[] {
    return this.lessonsOfSectionDiscipline(section, discipline).map((lesson) => ({
      id: lesson.id,
      title: sourceTitle(lesson.titre_source),
      skills: lessonSkillsAndContents(lesson),
    }));
  }
  sectionDayPlanning(section: KindergartenLevel): DayPlan[] {
    return (this.documents.referentiel.planning?.planning ?? []).filter((day) => day.section === section);
  }
  methodsOfDiscipline(discipline: string): Method[] {
    return (this.documents.referentiel.methodologies?.methodes ?? []).filter(
      (method) => method.discipline === discipline,
    );
  }
  proposalForSession(sessionId: string): SessionProposal | undefined {
    this.#proposals ??= new Map(
      this.documents.propositions.fiches?.toReversed().map((proposal) => [proposal.seance_id, proposal]),
    );
    return this.#proposals.get(sessionId);
  }
  /** In the order of its sessions. */
  proposalsOf(lessonId: string): readonly SessionProposal[] {
    return this.documents.propositions.fiches?.filter((proposal) => proposal.lecon_id === lessonId) ?? [];
  }
}
