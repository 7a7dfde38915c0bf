import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { inTurn } from '../../../core/inTurn';
import { Listeners } from '../../../core/listeners';
import type { PickedFile } from '../../../platform/platform';

const folder = 'documents/photos_eleves';
/** What lists show, made when first needed: seventy whole photos would fill a small phone's memory. */
const smallFolder = 'support/photos_eleves_petites';
const small = { width: 192, height: 192, quality: 80 };

/** The pupils' photos: `app.service(pupilPhotos)`. They never leave this phone by themselves. */
export const pupilPhotos = ({ platform: { files, pictures } }: App) => {
  const changes = new Listeners();
  const oneAtATime = inTurn();
  /** Of the small pictures; undefined where the pupil has none. */
  const addresses = new Map<string, string | undefined>();
  let names: Promise<Map<string, string>> | undefined;

  /** Pupil → file. Where a crash left two, the later one counts. */
  const listed = () =>
    (names ??= files.list(folder).then(
      (entries) =>
        new Map(
          entries
            .toSorted((one, other) => one.modified.getTime() - other.modified.getTime())
            .map(({ name }) => [name.replace(/\.[^.]*$/, ''), name]),
        ),
      (failure: unknown) => {
        names = undefined;
        throw failure;
      },
    ));

  const has = async (pupilId: string): Promise<boolean> => (await listed()).has(fileNameOf(pupilId));

  const read = async (pupilId: string): Promise<PickedFile | undefined> => {
    const name = (await listed()).get(fileNameOf(pupilId));
    const bytes = name && (await files.read(`${folder}/${name}`));
    return bytes ? { name, bytes } : undefined;
  };

  const readSmall = async (pupilId: string): Promise<Uint8Array<ArrayBuffer> | undefined> => {
    if (!(await has(pupilId))) return undefined;
    const path = `${smallFolder}/${fileNameOf(pupilId)}`;
    const kept = await files.read(path);
    if (kept) return kept;
    const photo = await read(pupilId);
    if (!photo) return undefined;
    const { bytes } = await pictures.reduce(photo, small);
    await files.write(path, bytes).catch(() => {}); // made again next time
    return bytes;
  };

  const publish = async (pupilId: string): Promise<void> => {
    const bytes = await readSmall(pupilId).catch(() => undefined);
    const before = addresses.get(pupilId);
    if (!bytes && !before) return;
    addresses.set(pupilId, bytes && URL.createObjectURL(new Blob([bytes])));
    changes.tell();
    if (before) URL.revokeObjectURL(before);
  };

  const save = (pupilId: string, photo: PickedFile): Promise<void> =>
    oneAtATime(async () => {
      const all = await listed();
      const file = fileNameOf(pupilId);
      const [before, name] = [all.get(file), `${file}.${photo.name.split('.').at(-1)}`];
      await files.delete(`${smallFolder}/${file}`);
      await files.write(`${folder}/${name}`, photo.bytes);
      all.set(file, name);
      if (before && before !== name) await files.delete(`${folder}/${before}`);
      await publish(pupilId);
    });

  return {
    /** Tells of every photo that is loaded, taken, changed or removed. */
    onChange: changes.add,
    /** The address of the small picture, once it has been asked for. */
    addressOf: (pupilId: string): string | undefined => addresses.get(pupilId),
    ask(pupilId: string): void {
      if (addresses.has(pupilId)) return;
      addresses.set(pupilId, undefined);
      void oneAtATime(() => publish(pupilId));
    },
    has,
    /** The whole photo, for documents and to look at. */
    read,
    save,
    /** After `remove`: one that was chosen since stays. */
    async putBack(pupilId: string, photo: PickedFile): Promise<void> {
      if (await has(pupilId)) throw new RuleError('Une autre photo a été choisie depuis : elle reste.');
      await save(pupilId, photo);
    },
    remove: (pupilId: string): Promise<void> =>
      oneAtATime(async () => {
        const all = await listed();
        const file = fileNameOf(pupilId);
        const name = all.get(file);
        if (!name) return;
        await files.delete(`${folder}/${name}`);
        all.delete(file);
        await files.delete(`${smallFolder}/${file}`);
        await publish(pupilId);
      }),
  };
};

/** Identifiers come from the backend too. */
const fileNameOf = (pupilId: string): string => encodeURIComponent(pupilId);
