/*
 * Sorts the pictures of a line between the pupils' and the teacher's column, and draws them at
 * their chosen size or describes them in words. placePictures decides the column from the widths,
 * then CellPictures splits its share into drawn and described ones. Each drawn one goes through
 * SizedPicture, which hands DrawnPicture a function that measures it, as the pixel size is known
 * only once the file has loaded.
 */
import { useState, type CSSProperties } from 'react';
import { isJsonMap, listIn } from '../../../data/json';
import { captionLine, captionParagraph, textIn, type ImageRecord } from '../pictures/captions';
import {
  imageKind,
  isAlwaysDrawn,
  isForPupils,
  pictureSize,
  situationPictureSize,
  type Measures,
} from '../pictures/kinds';
import css from './SheetPage.module.css';
import { usePicture, useSheetPage, type PictureId, type SheetPageSetup } from './pageContext';

export interface PlacedPicture {
  readonly id: PictureId;
  readonly image: ImageRecord;
}

/** The pictures of a line, by the column in which they stand. `room` is that of the pupils' column. */
export function placePictures(row: number, images: unknown, room: number, sizeOf: SheetPageSetup['sizeOf']) {
  // The id keeps the index in the full list, so an entry that is no object is skipped without
  // renaming the pictures after it.
  const all = listIn(images).flatMap((image: unknown, index): PlacedPicture[] =>
    isJsonMap(image) ? [{ id: `${row}.${index}`, image }] : [],
  );
  const isPage = ({ image }: PlacedPicture) => imageKind(image) === 'document';
  // Measured with unlimited room: this is the width that the page asks for, before any shrinking
  // to the column.
  const pageWidth = ({ id }: PlacedPicture) => pictureSize('document', sizeOf(id), Infinity).width;
  // The small tolerance keeps a rounding error in the sums from pushing out a page that fits
  // exactly.
  const tooWide = (width: number) => width - room > 0.000001;
  let pupils = all
    .filter(({ image }) => isForPupils(image))
    .filter((each) => !isPage(each) || !tooWide(pageWidth(each)));
  const pages = pupils.filter(isPage);
  // Pages stand side by side with 0.3 between them. Two pages of 4.1 need 8.5, so in a room of
  // 8.3207 both leave the pupils' column, even though each would fit alone.
  const together = pages.reduce((width, each) => width + pageWidth(each), 0.3 * (pages.length - 1));
  if (pages.length > 1 && tooWide(together)) pupils = pupils.filter((each) => !isPage(each));
  // Whatever the pupils do not get goes to the teacher, so no picture is lost. `includes` compares
  // identity: the filters above must pass on the same objects, not copies.
  return { pupils, teacher: all.filter((each) => !pupils.includes(each)) };
}

/** The pictures of one cell, one below the other; where pictures are described, only those that the lesson needs. */
export function CellPictures({ pictures, room }: { pictures: readonly PlacedPicture[]; room: number }) {
  const { picturesShown } = useSheetPage();
  if (pictures.length === 0) return null;
  const drawn = pictures.filter(({ image }) => picturesShown || isAlwaysDrawn(image));
  // The caption covers the drawn pictures only; the others carry their own sentence below.
  const caption = captionLine(drawn.map(({ image }) => image));
  return (
    <div className={css.pictures}>
      {drawn.map((each) => (
        <SizedPicture key={each.id} {...each} room={room} />
      ))}
      {caption && <p className={css.caption}>{caption}</p>}
      {pictures
        .filter((each) => !drawn.includes(each))
        .map(({ id, image }) => (
          <p key={id}>{captionParagraph(image)}</p>
        ))}
    </div>
  );
}

function SizedPicture({ id, image, room }: PlacedPicture & { room: number }) {
  const { sizeOf, onPicture } = useSheetPage();
  const [chosen, setChosen] = useState(false);
  const measure = (pixels?: Measures) => pictureSize(imageKind(image), sizeOf(id), room, pixels);
  const picture = <DrawnPicture image={image} measure={measure} />;
  if (!onPicture) return picture;
  const label = 'Toucher pour régler la taille de cette image';
  const choose = () => {
    setChosen(true);
    // The mark stays until the promise settles, and `finally` removes it after a failure too.
    void onPicture(id).finally(() => setChosen(false));
  };
  return (
    <button
      type="button"
      className={css.sizable}
      data-chosen={chosen || undefined}
      title={label}
      aria-label={label}
      onClick={choose}
    >
      {picture}
    </button>
  );
}

/** The picture that sets the scene, above the lines. */
export function SituationPictures({ images }: { images: readonly ImageRecord[] }) {
  const { picturesShown } = useSheetPage();
  return images.map((image, index) =>
    picturesShown ? (
      <figure key={index} className={css.situationPicture}>
        <DrawnPicture image={image} measure={situationPictureSize} />
        <figcaption className={css.caption}>{textIn(image, 'legende')}</figcaption>
      </figure>
    ) : (
      <p key={index} className={css.paragraph}>
        {captionParagraph(image)}
      </p>
    ),
  );
}

function DrawnPicture({ image, measure }: { image: ImageRecord; measure: (pixels?: Measures) => Measures }) {
  const picture = usePicture(textIn(image, 'fichier'));
  if (picture === 'failed')
    return <span className={css.caption}>[image non disponible&nbsp;: {textIn(image, 'legende')}]</span>;
  // While the file loads, the size is computed without pixels and an empty span holds the space.
  // The 'failed' case must be dealt with before this, since it has no measures to pass on.
  const { width, height } = measure(picture === 'loading' ? undefined : picture);
  const style = { '--width': width, '--height': height } as CSSProperties;
  if (picture === 'loading') return <span className={css.picture} style={style} />;
  return <img className={css.picture} style={style} src={picture.address} alt={textIn(image, 'legende')} />;
}
