import { signatureRatio, type Signature } from '../../core/signature';
import { valueAt } from '../../core/valueAt';
import { glyphs } from './icons';
import type { Node } from './node';
import { roundRect, type Colour, type Picture, type Surface } from './surface';

/** An own drawing, as in mathematics: origin at the bottom left, y upwards. */
export const canvas = (w: number, h: number, draw: (surface: Surface, w: number, h: number) => void): Node => ({
  layout: () => ({
    w,
    h,
    paint(surface, x, y) {
      surface.save();
      surface.transform(1, 0, 0, -1, x, y + h);
      draw(surface, w, h);
      surface.restore();
    },
  }),
});

/** An icon of `icons.ts`. An unknown one takes its place all the same, so that the layout around it does not move. */
export const pdfIconFromSvgPath = (key: string, colour: Colour, size: number): Node =>
  svgIcon(valueAt(glyphs, key), colour, size);

/** The outline of an icon 24 by 24, as an SVG path. */
const svgIcon = (outline: string | undefined, colour: Colour, size: number): Node => ({
  layout: () => ({
    w: size,
    h: size,
    paint(surface, x, y) {
      if (!outline) return;
      surface.save();
      surface.transform(size / 24, 0, 0, size / 24, x, y);
      surface.svg(outline, colour);
      surface.restore();
    },
  }),
});

/** A signature as the finger drew it. */
export const handwriting = ({ strokes }: Signature, w: number): Node => ({
  layout: () => ({
    w,
    h: w / signatureRatio,
    paint(surface, left, top) {
      for (const stroke of strokes) {
        const path = stroke.flatMap(([x, y], index) => [
          ...[index === 0 ? 'M' : 'L', left + x * w, top + (y * w) / signatureRatio],
        ]);
        surface.path(path, undefined, { width: 0.8, colour: '#000000' });
      }
    },
  }),
});

/** A picture that fills its frame, cut where its proportions differ. */
export const photo = (picture: Picture, w: number, h: number, { radius = 0 }: { radius?: number } = {}): Node => ({
  layout: () => ({
    w,
    h,
    paint(surface, x, y) {
      const scale = Math.max(w / picture.width, h / picture.height);
      const [wide, high] = [picture.width * scale, picture.height * scale];
      surface.save();
      surface.clip(roundRect(x, y, w, h, radius));
      surface.image(picture, x + (w - wide) / 2, y + (h - high) / 2, wide, high);
      surface.restore();
    },
  }),
});
