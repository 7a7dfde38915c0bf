/*
 * Turns the opened groups into plain data for a document, resolving identifiers through the pupils
 * and names that the opened groups carry. The same conversion serves a group and its teams, and
 * whoever is in no group is listed apart.
 */
import type { ClassEntry } from '../schools';
import type { EpsGroupsDocumentData, EpsExportTeam } from './document/epsGroupsDocument';
import type { OpenedEpsGroups } from './openEpsGroups';
import type { EpsTeam } from './epsGroup';

/** The groups as they are printed: names in place of identifiers, in the order of the class. */
export function printedGroups(opened: OpenedEpsGroups, entry: ClassEntry): EpsGroupsDocumentData {
  const groups = opened.groups.value;
  const year = entry.schoolYear.trim();
  // The mask drops all above the low 24 bits and the padding keeps six digits: 0xff0000ff becomes
  // #0000ff, not #ff. Members who are not among the opened pupils are left out.
  const printed = (team: EpsTeam): EpsExportTeam => ({
    name: team.name,
    colour: `#${(team.colour & 0xffffff).toString(16).padStart(6, '0')}`,
    captain: opened.nameOf(team.captain),
    members: opened.pupils
      .filter(({ student_id }) => team.members.includes(student_id))
      .map(({ student_id }) => ({ name: opened.nameOf(student_id), isCaptain: student_id === team.captain })),
  });
  // Only membership of a group counts here: a pupil in a group but in no team is not among the
  // others.
  const placed = new Set(groups.flatMap(({ members }) => members));
  return {
    className: entry.record.nom ?? '',
    subtitle: [entry.schoolName.trim(), year && `Année scolaire ${year}`].filter(Boolean).join(' · '),
    groups: groups.map((group) => ({ ...printed(group), teams: group.teams.map(printed) })),
    others: opened.pupils
      .filter(({ student_id }) => !placed.has(student_id))
      .map(({ student_id }) => opened.nameOf(student_id)),
  };
}
