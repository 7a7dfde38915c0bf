import type { Signature } from '../../../core/signature';

/** A printed document made of titled tables. */
export interface KindergartenTableDocument {
  readonly title: string;
  readonly subtitle: string;
  readonly drena: string;
  readonly iepp: string;
  readonly school: string;
  readonly className: string;
  readonly schoolYear: string;
  readonly teacher: string;
  readonly sections: readonly DocumentSection[];
  readonly signatories: readonly { readonly title: string; readonly name: string }[];
  readonly landscape?: boolean;
  /** Each section is a paper of its own: with the head and the title, and signed by itself. */
  readonly sectionPerPage?: boolean;
}

export interface DocumentSection {
  readonly name: string;
  /** The same where there is little room. */
  readonly short?: string;
  readonly columns: readonly {
    readonly title: string;
    readonly share: number;
    /** For figures: they stand below their title. */
    readonly centred?: boolean;
  }[];
  /** A text for each column, which may have several lines, or what a finger drew. */
  readonly rows: readonly (readonly (string | Signature)[])[];
  /** The last row sums up those above. */
  readonly summed?: boolean;
}

type HeaderLine = readonly [label: string, value: string];

/** What stands above the title on the left and on the right; what is not known has no line. */
export function headerLines(document: KindergartenTableDocument): readonly [left: HeaderLine[], right: HeaderLine[]] {
  const known = (lines: readonly HeaderLine[]) =>
    lines.map(([label, value]) => [label, value.trim()] as const).filter(([, value]) => value !== '');
  return [
    known([
      ['DRENAET', document.drena],
      ['IEPP', document.iepp],
      ['École', document.school],
    ]),
    known([
      ['Classe', document.className],
      ['Année scolaire', document.schoolYear],
      ['Enseignant(e)', document.teacher],
    ]),
  ];
}

/** A name, or dots to write it on. */
export const signedName = (name: string): string => name || '.'.repeat(30);
