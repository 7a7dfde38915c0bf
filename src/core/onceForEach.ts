/** What is made once for each key, when it is first asked for. */
export function onceForEach<T, Key = string>(): (key: Key, make: () => T) => T {
  const made = new Map<Key, T>();
  return (key, make) => {
    if (!made.has(key)) made.set(key, make());
    return made.get(key)!;
  };
}
