/*
 * Builds the strip at the head of each printed register page and the key to its signs. The page
 * number decides the shape: page 1 gets the framed block with school, class and teacher, and later
 * pages get one title line marked as a continuation, which leaves more height for pupils. Both
 * shapes carry the same page badge, and header texts pass through `cleanText` before they are set.
 * The key is independent of the page, so one node can serve as the foot of them all.
 */
import { monthAndYear } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { at, box, column, flex, row, space, stack, text, type Node, type PageInfo } from '../../../documents/pdf';
import { cleanText, colours, type Fonts, type RegisterDocument } from './registerDocument';

export function pageHeader(document: RegisterDocument, info: PageInfo, fonts: Fonts): Node {
  const { header, model } = document;
  const { bold } = fonts;
  // Pages are numbered from 1. The two shapes differ in height, so the room left for rows depends
  // on the page.
  if (info.page === 1) return firstHeader(document, info, fonts);
  const title = `Registre d'appel — ${cleanText(header.className)} — ${monthAndYear(model.month)} (suite)`;
  return column(
    [
      row([flex(1, text(title, { face: bold, size: 11, colour: colours.ink })), badge(info, fonts)], {
        cross: 'center',
      }),
      space(6),
    ],
    { cross: 'stretch' },
  );
}

function firstHeader({ header, model }: RegisterDocument, info: PageInfo, fonts: Fonts): Node {
  const { regular, bold } = fonts;
  // Cleaning comes before the fallback, so a value made of spaces alone also prints as eleven
  // ellipsis characters instead of a label with nothing after it.
  const line = (label: string, value: string) =>
    box(
      { margin: [0, 0, 3, 0] },
      text(
        [
          { text: `${label} : `, face: bold, colour: colours.label },
          { text: cleanText(value) || '…'.repeat(11), colour: colours.text },
        ],
        { face: regular, size: 10.5 },
      ),
    );
  // The side columns weigh 33 each and the middle one 34, which keeps the title centred. A blank
  // sector loses its whole line, whereas the other blank values keep their label and dots.
  const block = box(
    { pad: [9, 16], border: { width: 0.9, colour: colours.frame }, radius: 12 },
    row(
      [
        flex(
          33,
          column([
            line('IEPP', header.iepp),
            ...(cleanText(header.sector) ? [line('Secteur pédagogique', header.sector)] : []),
            line('École', header.school),
          ]),
        ),
        flex(
          34,
          column(
            [
              text("REGISTRE D'APPEL", { face: bold, size: 23, colour: colours.ink }),
              space(5),
              box(
                { fill: colours.pill, radius: 12, pad: [4, 22] },
                text(`Mois ${withDe(monthAndYear(model.month))}`, { face: bold, size: 11, colour: colours.ink }),
              ),
            ],
            { cross: 'center' },
          ),
        ),
        flex(
          33,
          column([
            line('Classe', header.className),
            line('Enseignant(e)', header.teacher),
            line('Année scolaire', header.schoolYear),
          ]),
        ),
      ],
      { gap: 10, cross: 'center' },
    ),
  );
  // on the frame itself, where it hides nothing
  return column([stack([block, at({ top: -8, right: 14 }, badge(info, fonts))]), space(8)], { cross: 'stretch' });
}

/**
 * Needs the total as well as the current page, so the header can be built only once the page count
 * is known.
 */
const badge = ({ page, pages }: PageInfo, { bold }: Fonts): Node =>
  box(
    { fill: colours.ink, radius: 9, pad: [3, 10] },
    text(`Page ${page} / ${pages}`, { face: bold, size: 9, colour: '#FFFFFF' }),
  );

/**
 * These signs must stay the same as those drawn in the grid cells: a sign changed there has to be
 * changed here too.
 */
export const legend = ({ regular }: Fonts): Node =>
  box(
    { pad: [4, 0, 0, 0] },
    text(
      'Absences : − matin   | après-midi   + journée   (j = justifiée, comptée dans les taux)   ·   Case vide : présent (appel enregistré)   ·   « · » sur gris : jour non renseigné, non compté   ·   F : férié   V : vacances   / : hors de la classe',
      { face: regular, size: 7.2, colour: colours.note },
      { wrap: true, maxLines: 2, shrink: true },
    ),
  );
