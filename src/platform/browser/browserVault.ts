/*
 * Keeps a phone's identifier and its secrets in IndexedDB, each secret sealed with AES-GCM under a
 * key that lies in the same database. The key and the identifier are read back, or drawn where
 * nothing is stored, and then shared as one promise each. To its callers a failure is a plain
 * answer and not a rejection: `undefined` from a reading, false from a write.
 */
import { newLocalId, type Random } from '../../core/random';
import type { Device, Vault } from '../platform';
import { keptDatabase } from './keptDatabase';
import type { SecondCopy } from './secondCopy';

interface Secret {
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly sealed: ArrayBuffer;
}

/** The identifier and the secrets, in a database of their own: they must outlive damaged preferences. */
export function browserVault(random: Random, copy: SecondCopy): { vault: Vault; identifier: Device['identifier'] } {
  const database = keptDatabase('phone');
  const read = async <T>(key: string) => (await database()).get('values', key) as Promise<T | undefined>;
  const write = async (key: string, value: unknown) => {
    const change = (await database()).transaction('values', 'readwrite', { durability: 'strict' });
    // A put that succeeded is still undone when its transaction aborts, so `done` is awaited as
    // well.
    await Promise.all([change.store.put(value, key), change.done]);
  };
  /** Drawn once: a failed reading must never draw another one. */
  const drawnOnce = <T>(key: string, draw: () => T | Promise<T>) => {
    // The promise is held, not the value: two first calls at once would otherwise both find
    // nothing, and the later key would replace the one already in use.
    let value: Promise<T> | undefined;
    const take = async () => {
      const kept = await read<T>(key);
      if (kept !== undefined) return kept;
      const fresh = await draw();
      await write(key, fresh);
      return fresh;
    };
    return () =>
      (value ??= take().catch((error: unknown) => {
        // Without this, one passing failure would be repeated to every later caller.
        value = undefined;
        throw error;
      }));
  };
  const key = drawnOnce('key', () =>
    crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']),
  );
  // If the copy cannot be read, this rejects before anything is drawn.
  const identifier = drawnOnce('identifier', async () => (await copy.identifier()) ?? newLocalId(random, ''));
  // The name is authenticated with the text, so a sealed value moved under another name does not
  // open.
  const settings = (name: string, iv: Uint8Array<ArrayBuffer>): AesGcmParams => ({
    name: 'AES-GCM',
    iv,
    additionalData: new TextEncoder().encode(name),
  });

  let lastWrite: Promise<unknown> = Promise.resolve();
  const seal = async (name: string, value: string) => {
    // Drawn anew for each write, since AES-GCM must not meet the same iv twice under one key.
    const iv = new Uint8Array(random.bytes(12));
    const sealed = await crypto.subtle.encrypt(settings(name, iv), await key(), new TextEncoder().encode(value));
    await write(`secret:${name}`, { iv, sealed } satisfies Secret);
  };
  return {
    identifier: () => identifier().catch(() => undefined),
    vault: {
      async read(name) {
        try {
          const secret = await read<Secret>(`secret:${name}`);
          if (!secret) return undefined;
          return new TextDecoder().decode(
            await crypto.subtle.decrypt(settings(name, secret.iv), await key(), secret.sealed),
          );
        } catch {
          return undefined;
        }
      },
      write(name, value) {
        // Two writes of one name end in the order of their calls; the caught `lastWrite` lets the
        // next one run after a failure.
        const written = lastWrite.then(() => seal(name, value));
        lastWrite = written.catch(() => {});
        return written.then(
          () => true,
          () => false,
        );
      },
    },
  };
}
