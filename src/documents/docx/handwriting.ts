import { signatureRatio, type Signature } from '../../core/signature';

/** A signature as the finger drew it, so many points wide: a drawing inside a paragraph. */
export function handwriting({ strokes }: Signature, width: number): string {
  const size = { x: 2600, y: 2600 / signatureRatio };
  const path = strokes
    .map((stroke) => {
      const [first, ...others] = stroke.map(([x, y]) => `${Math.round(x * size.x)},${Math.round(y * size.y)}`);
      return first ? `m${first}${others.length > 0 ? `l${others.join(',')}` : ''}` : '';
    })
    .join('');
  const style = `width:${width}pt;height:${(width / signatureRatio).toFixed(1)}pt`;
  return (
    `<w:r><w:pict><v:shape xmlns:v="urn:schemas-microsoft-com:vml" style="${style}" ` +
    `coordsize="${size.x},${size.y}" path="${path}e" filled="f" strokecolor="#000000" strokeweight="1pt"/></w:pict></w:r>`
  );
}
