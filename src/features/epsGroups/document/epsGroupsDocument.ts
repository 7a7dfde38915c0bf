import { counted } from '../../../core/numbers';
export interface PrintedMember {
  readonly name: string;
  /** Two pupils may have the same name. */
  readonly isCaptain: boolean;
}
export interface EpsExportTeam {
  readonly name: string;
  /** `#rrggbb` */
  readonly colour: string;
  /** Empty where nobody is captain. */
  readonly captain: string;
  readonly members: readonly PrintedMember[];
}
export interface EpsExportGroup extends EpsExportTeam {
  readonly teams: readonly EpsExportTeam[];
}
/** What the printed groups say, whatever their format. */
export interface EpsGroupsDocumentData {
  readonly className: string;
  readonly subtitle: string;
  readonly groups: readonly EpsExportGroup[];
  /** The pupils without a group. */
  readonly others: readonly string[];
}

/** `Groupes_EPS_CM2_A.pdf` */
export const epsGroupsFileName = (className: string, extension: 'pdf' | 'docx'): string =>
  `Groupes_EPS_${className.replace(/[^A-Za-z0-9À-ÿ_-]+/g, '_')}.${extension}`;

export const titleOf = ({ className }: EpsGroupsDocumentData): string => `Groupes d'EPS — ${className}`;
/** `12 élèves répartis` */
export const placedText = ({ groups }: EpsGroupsDocumentData): string =>
  counted(
    groups.reduce((sum, { members }) => sum + members.length, 0),
    'élève réparti',
  );
export const noMembers = 'Aucun élève dans ce groupe.';
export const captainOr = ({ captain }: EpsExportTeam): string => captain || 'non désigné';
export const memberText = ({ name, isCaptain }: PrintedMember): string => (isCaptain ? `${name}  (capitaine)` : name);
/** `Équipe Rouge`; most teams are called « Équipe 1 » already. */
export const teamName = ({ name }: EpsExportTeam): string => (/^équipe\b/i.test(name) ? name : `Équipe ${name}`);
/** `Équipe Rouge · 5 élèves · capitaine : Awa Koné` */
export const teamHeading = (team: EpsExportTeam): string =>
  [teamName(team), counted(team.members.length, 'élève'), team.captain && `capitaine : ${team.captain}`]
    .filter(Boolean)
    .join(' · ');
export const teamMembers = ({ members }: EpsExportTeam): string =>
  members.map(({ name }) => name).join(', ') || 'Aucun membre.';
