import { box, flex, pdfIconFromSvgPath, row, space, text, type Face, type Node } from '../../../documents/pdf';
import { ink, othersTitle, type EpsFonts } from './epsGroupsHead';

const perLine = 4;
const line = { width: 0.8, colour: '#D5DEE6' } as const;
const disc = '#E1E8EF';

/** Four numbered names on a line; the lines are drawn as one box, which may go on to the next page. */
export function pupilsWithoutGroup(names: readonly string[], fonts: EpsFonts): Node[] {
  const lines = Array.from({ length: Math.ceil(names.length / perLine) }, (_, index) => index);
  return lines.map((index) => {
    const isLast = index === lines.length - 1;
    const cells = row(
      Array.from({ length: perLine }, (_, place) => flex(1, cell(names, index * perLine + place, fonts))),
      { cross: 'center' },
    );
    const border = { left: line, right: line, ...(isLast && { bottom: line }) };
    if (index > 0) return box({ fill: '#FBFCFD', border, pad: [0, 12, isLast ? 8 : 5, 214] }, cells);
    const title = row(
      [
        box({ w: 36, h: 36, radius: 18, fill: disc, align: [0, 0] }, pdfIconFromSvgPath('groups', '#3D5A73', 22)),
        space(10),
        text(othersTitle(names), { face: fonts.serif, size: 13.5, colour: ink.title }),
      ],
      { cross: 'center' },
    );
    return box(
      {
        ...{ fill: '#FBFCFD', margin: [1, 0, 0, 0], pad: [8, 12, 8, 10] },
        ...(isLast ? { border: line, radius: 9 } : { border: { ...border, top: line } }),
      },
      row([box({ w: 204 }, title), flex(1, cells)], { cross: 'center' }),
    );
  });
}

/** A long name takes two lines or three: on one it would be too small to read. */
const nameOf = (name: string, face: Face): Node =>
  text(name, { face, size: 12.6, colour: ink.text }, { wrap: true, maxLines: 3, shrink: true, lineHeight: 1.1 });

/** The line before it is drawn only where there is a pupil. */
function cell(names: readonly string[], index: number, { regular, bold }: EpsFonts): Node {
  const name = names[index];
  const isFirst = index % perLine === 0;
  const parting = { w: 0.8, h: 22, margin: [0, 9] } as const;
  return row(
    [
      ...(isFirst ? [] : [box(name === undefined ? parting : { ...parting, fill: line.colour })]),
      ...(name === undefined
        ? []
        : [
            box(
              { w: 20, h: 20, radius: 10, fill: disc, align: [0, 0] },
              text(String(index + 1), { face: bold, size: 10.8, colour: ink.title }),
            ),
            space(7),
            flex(1, box({ h: 24, align: [-1, 0] }, nameOf(name, regular))),
          ]),
    ],
    { cross: 'center' },
  );
}
