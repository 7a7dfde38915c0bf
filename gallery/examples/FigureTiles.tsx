/*
 * Groups three figure tiles in their container, one without a tint and two tinted, with values
 * passed as ready-formatted text.
 */
import { FigureTile, FigureTiles } from '../../src/ui/cards/FigureTiles';

export default () => (
  <FigureTiles>
    <FigureTile value="12,45 / 20" label="Moyenne de la classe" />
    <FigureTile tint="vert" value="235" label="Élèves" />
    <FigureTile tint="miel" value="118 / 117" label="Filles / garçons" />
  </FigureTiles>
);
