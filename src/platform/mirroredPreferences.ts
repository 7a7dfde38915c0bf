import type { Preferences } from './platform';

export type PreferenceValue = string | number | boolean | readonly string[];

/**
 * All of the preferences but the storing itself, so that every phone behaves alike. `store` gets nothing for a removal
 * and rejects where the phone did not write; it must keep the order of its calls.
 */
export function mirroredPreferences(
  stored: Iterable<readonly [string, PreferenceValue]>,
  store: (key: string, value: PreferenceValue | undefined) => Promise<void>,
): Preferences {
  const memory = new Map(stored);
  const underWay = new Set<Promise<boolean>>();
  const write = (key: string, value: PreferenceValue | undefined) => {
    if (value === undefined) memory.delete(key);
    else memory.set(key, value);
    const written = store(key, value).then(
      () => true,
      () => false,
    );
    underWay.add(written);
    void written.then(() => underWay.delete(written));
    return written;
  };
  const read = <T extends PreferenceValue>(key: string, isKind: (value: PreferenceValue) => boolean) => {
    const value = memory.get(key);
    return value !== undefined && isKind(value) ? (value as T) : undefined;
  };
  return {
    getText: (key) => read<string>(key, (value) => typeof value === 'string'),
    getNumber: (key) => read<number>(key, (value) => typeof value === 'number'),
    getFlag: (key) => read<boolean>(key, (value) => typeof value === 'boolean'),
    getList: (key) => read<readonly string[]>(key, (value) => Array.isArray(value)),
    setText: write,
    setNumber: write,
    setFlag: write,
    setList: (key, value) => write(key, [...value]),
    remove: (key) => write(key, undefined),
    keys: (prefix = '') => [...memory.keys()].filter((key) => key.startsWith(prefix)),
    async settled() {
      while (underWay.size > 0) await Promise.all(underWay);
    },
  };
}
