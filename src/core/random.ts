/** The one source of random values: tests give a seeded one. */
export interface Random {
  /** Secure random bytes. */
  bytes(length: number): Uint8Array;
}

export const systemRandom: Random = { bytes: (length) => crypto.getRandomValues(new Uint8Array(length)) };

const hex = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');

/** A UUID of version 4: the identifier of an operation. */
export function newOperationId(random: Random): string {
  const bytes = random.bytes(16);
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  return hex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
}

/** An identifier made on the phone: the prefix (`SCH-`, `CLS-`, `STU-`…) and hexadecimal digits, two for each byte. */
export const newLocalId = (random: Random, prefix: string, bytes = 16): string => prefix + hex(random.bytes(bytes));

/** A whole number from 0 to `count - 1`, each as likely as the others. */
export function drawBelow(random: Random, count: number): number {
  const range = 2 ** 32;
  for (;;) {
    const drawn = new DataView(Uint8Array.from(random.bytes(4)).buffer).getUint32(0);
    // What is left over at the end of the range would favour the first numbers.
    if (drawn < range - (range % count)) return drawn % count;
  }
}
