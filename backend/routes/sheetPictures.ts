/*
 * Serves pictures out of `content.sheetPictures` by the path after the folder.
 */
import { Refusal } from '../http/refusal';
import { anyone } from '../http/route';

const folder = '/images-fiches/';

/** The pictures that lesson sheets name by their path. */
export const sheetPictureRoutes = [
  anyone(`GET ${folder}*`, {}, ({ content, request }) => {
    const { pathname } = new URL(request.url);
    // '/images-fiches/a%20b.png' becomes 'a b.png'; whatever stands before the folder is dropped
    // too.
    const path = decodeURIComponent(pathname.slice(pathname.indexOf(folder) + folder.length));
    const picture = content.sheetPictures?.get(path);
    if (!picture) throw new Refusal("Cette image n'existe pas.", undefined, 404);
    return new Response(picture);
  }),
];
