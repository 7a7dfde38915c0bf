/** One file of an Office package. */
export interface PackagePart {
  /** Without a leading slash. */
  readonly name: string;
  /**
   * Encoded as UTF-8 before it is measured, so the lengths in the archive count bytes, not
   * characters: "é" counts for 2.
   */
  readonly text: string;
}

const versionNeeded = 20;
/**
 * Bit 11 of the flags. Without it, readers may take accented names for another character set.
 */
const namesAreUtf8 = 0x0800;
const stored = 0;
const midnight = 0;
/**
 * A DOS date: years since 1980 from bit 9 on, the month from bit 5, the day below. Month 1 and day
 * 1 give 32 + 1 = 0x21.
 */
const firstOfJanuary1980 = 0x0021;

/**
 * A ZIP archive of uncompressed parts, in the given order. It reads no clock: the same parts give the same bytes. Each
 * part and the whole must stay under 4 GiB.
 */
export function writeStoredZip(parts: readonly PackagePart[]): Uint8Array<ArrayBuffer> {
  const encoder = new TextEncoder();
  const entries = parts.map(({ name, text }) => ({ name: encoder.encode(name), data: encoder.encode(text) }));
  // The exact size, since the array cannot grow: 30 bytes of local header and 46 of directory
  // entry for each part, its name in both, its data once, and 22 for the end record. A name of 5
  // bytes with 10 of data gives 22 + 76 + 10 + 10 = 118.
  const size = entries.reduce((sum, { name, data }) => sum + 30 + 46 + 2 * name.length + data.length, 22);
  const zip = new Uint8Array(size);
  const view = new DataView(zip.buffer);
  let end = 0;
  const put = (bytes: Uint8Array) => {
    zip.set(bytes, end);
    end += bytes.length;
  };
  const put16 = (...values: number[]) => {
    for (const value of values) {
      view.setUint16(end, value, true);
      end += 2;
    }
  };
  const put32 = (...values: number[]) => {
    for (const value of values) {
      view.setUint32(end, value, true);
      end += 4;
    }
  };

  const located = entries.map((entry) => {
    // The offset is read before the signature moves `end`: the directory has to point at the first
    // byte of this header.
    const header = { ...entry, offset: end, crc: crc32(entry.data) };
    put32(0x04034b50);
    put16(versionNeeded, namesAreUtf8, stored, midnight, firstOfJanuary1980);
    // The compressed and the plain size are the same, as nothing is compressed.
    put32(header.crc, entry.data.length, entry.data.length);
    put16(entry.name.length, 0);
    put(entry.name);
    put(entry.data);
    return header;
  });
  const directory = end;
  for (const { name, data, offset, crc } of located) {
    put32(0x02014b50);
    put16(versionNeeded, versionNeeded, namesAreUtf8, stored, midnight, firstOfJanuary1980);
    put32(crc, data.length, data.length);
    put16(name.length, 0, 0, 0, 0);
    put32(0, offset);
    put(name);
  }
  // Measured before the end record is written, which moves `end` past the directory.
  const directorySize = end - directory;
  put32(0x06054b50);
  put16(0, 0, parts.length, parts.length);
  put32(directorySize, directory);
  put16(0);
  return zip;
}

const crc32Table = Uint32Array.from({ length: 256 }, (_, index) => {
  let value = index;
  // One byte is divided bit by bit by the reflected CRC-32 polynomial. XOR can give a negative
  // number, which the Uint32Array stores as its unsigned equal.
  for (let bit = 0; bit < 8; bit++) value = value & 1 ? (value >>> 1) ^ 0xedb88320 : value >>> 1;
  return value;
});

function crc32(data: Uint8Array): number {
  let crc = 0xffffffff;
  for (const byte of data) crc = (crc >>> 8) ^ crc32Table[(crc ^ byte) & 0xff]!;
  // `>>> 0` makes the result unsigned again. Empty data leaves 0xffffffff, whose complement is 0.
  return ~crc >>> 0;
}
