/*
 * Turns the groups, their teams and the pupils left over into one flat list of Word paragraphs and
 * packs it as a .docx file. The head comes first, then the paragraphs groupLines makes for each
 * group, then the numbered pupils without a group. The helpers at the end fill in the usual
 * spacing, size and colour and return XML as strings, so runs are joined with + inside a
 * paragraph.
 */
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { halfPoints, paragraph, run, wordDocument, type ParagraphStyle } from '../../../documents/docx/wordXml';
import { counted } from '../../../core/numbers';
import {
  captainOr,
  memberText,
  noMembers,
  placedText,
  teamHeading,
  teamMembers,
  titleOf,
  type EpsGroupsDocumentData,
  type EpsExportGroup,
  type EpsExportTeam,
} from './epsGroupsDocument';

const grey = '5D6B66';
/**
 * In points. Word counts in half points, so this is the same size as the 21 handed to
 * buildDocxPackage.
 */
const size = 10.5;

/** The groups as a plain list, to be corrected by hand. */
export function buildEpsGroupsDocx(document: EpsGroupsDocumentData): Uint8Array<ArrayBuffer> {
  const { subtitle, groups, others } = document;
  const summary = `${counted(groups.length, 'groupe')} · ${placedText(document)}`;
  const body = [
    epsDocxParagraph(epsDocxRun(titleOf(document), { points: 17, bold: true }), { after: 40 }),
    ...(subtitle ? [epsDocxParagraph(epsDocxRun(subtitle, { points: 11, colour: grey }), { after: 40 })] : []),
    epsDocxParagraph(epsDocxRun(summary, { colour: grey }), { after: 200 }),
    ...groups.flatMap(groupLines),
    ...(others.length > 0
      ? [
          epsDocxParagraph(epsDocxRun(`Élèves sans groupe (${others.length})`, { points: 12, bold: true }), {
            before: 240,
            after: 60,
            keepWithNext: true,
          }),
        ]
      : []),
    ...others.map((name, index) => epsDocxParagraph(epsDocxRun(`${index + 1}. ${name}`), { after: 20, indent: 280 })),
  ];
  return buildDocxPackage(wordDocument(body, { margin: 850 }), { size: 21 });
}

/**
 * The heading and the captain are kept with the next paragraph, so a page break can't part them
 * from the first member, or from the sentence that stands in for members in an empty group.
 */
const groupLines = (group: EpsExportGroup): string[] => [
  epsDocxParagraph(
    epsDocxRun('■ ', { points: 14, colour: wordColour(group) }) +
      epsDocxRun(group.name, { points: 13, bold: true }) +
      epsDocxRun(`   ${counted(group.members.length, 'élève')}`, { colour: grey }),
    { before: 120, after: 40, keepWithNext: true },
  ),
  epsDocxParagraph(epsDocxRun(`Capitaine : ${captainOr(group)}`), { after: 60, keepWithNext: true }),
  ...group.members.map((member, index) =>
    epsDocxParagraph(epsDocxRun(`${index + 1}. ${memberText(member)}`, { bold: member.isCaptain }), {
      after: 20,
      indent: 280,
    }),
  ),
  ...(group.members.length === 0 ? [epsDocxParagraph(epsDocxRun(noMembers, { colour: grey }), { after: 60 })] : []),
  ...group.teams.flatMap((team) => [
    epsDocxParagraph(
      epsDocxRun('■ ', { points: 11, colour: wordColour(team) }) +
        epsDocxRun(teamHeading(team), { points: 11, bold: true }),
      {
        before: 100,
        after: 20,
        indent: 280,
        keepWithNext: true,
      },
    ),
    epsDocxParagraph(epsDocxRun(teamMembers(team), { points: 10 }), { after: 60, indent: 560 }),
  ]),
];

/**
 * The style is spread last, so a caller's own `before` replaces the 0.
 */
const epsDocxParagraph = (content: string, style: ParagraphStyle): string =>
  paragraph(content, { before: 0, ...style });
const epsDocxRun = (
  text: string,
  { points = size, bold = false, colour = undefined as string | undefined } = {},
): string => run(text, { size: halfPoints(points), bold, colour });
/**
 * Word wants the digits without the sign: '#1e6fe8' becomes '1E6FE8'. The first character is
 * dropped whatever it is, so the colour must begin with '#'.
 */
const wordColour = ({ colour }: EpsExportTeam): string => colour.slice(1).toUpperCase();
