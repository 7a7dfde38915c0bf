/*
 * Lets the user choose a file or photo through a temporary file input, and shrinks pictures on a
 * canvas. `pick` gives a name with bytes, the same shape that `reduce` takes and returns.
 */
import type { PickedFile, Pickers, Pictures } from '../platform';

export const browserPickers: Pickers = {
  image: (from, camera = 'rear') =>
    pick('image/*', from === 'camera' ? (camera === 'front' ? 'user' : 'environment') : undefined),
  file: (types) => pick(types.join(',')),
};

function pick(accept: string, capture?: string): Promise<PickedFile | undefined> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  if (capture) input.capture = capture;
  return new Promise((resolve, reject) => {
    // Without this the promise would stay open for good when the user closes the chooser.
    input.addEventListener('cancel', () => resolve(undefined));
    input.addEventListener('change', () => {
      const file = input.files?.[0];
      if (!file) resolve(undefined);
      else file.arrayBuffer().then((buffer) => resolve({ name: file.name, bytes: new Uint8Array(buffer) }), reject);
    });
    input.click();
  });
}

export const browserPictures: Pictures = {
  async reduce({ name, bytes }, { width, height, quality }) {
    const picture = await createImageBitmap(new Blob([bytes])); // upright: it heeds the camera's orientation
    // The smaller ratio fits both bounds and keeps the proportions, and the 1 prevents enlarging:
    // 4000 by 3000 into 1000 by 1000 gives 0.25, so 1000 by 750.
    const scale = Math.min(1, width / picture.width, height / picture.height);
    // A very thin picture could round to 0, and an empty canvas cannot be encoded.
    const canvas = new OffscreenCanvas(
      Math.max(1, Math.round(picture.width * scale)),
      Math.max(1, Math.round(picture.height * scale)),
    );
    const context = canvas.getContext('2d')!;
    // Goes by the leading bytes, so a wrong file extension does not matter; the result's extension
    // follows from this too.
    const png = bytes[0] === 0x89 && bytes[1] === 0x50;
    if (!png) {
      context.fillStyle = '#fff'; // JPEG would turn what is transparent into black
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    context.imageSmoothingQuality = 'high';
    context.drawImage(picture, 0, 0, canvas.width, canvas.height);
    picture.close();
    const type = png ? 'image/png' : 'image/jpeg';
    const reduced = await canvas.convertToBlob({ type, quality: quality / 100 });
    return {
      name: `${name.replace(/\.[^.]*$/, '')}.${png ? 'png' : 'jpg'}`,
      bytes: new Uint8Array(await reduced.arrayBuffer()),
    };
  },
};
