/** As standard Base64. */
export function toBase64(bytes: Uint8Array): string {
  const pieces: string[] = [];
  // fromCharCode takes a limited number of values at once
  for (let start = 0; start < bytes.length; start += 0x8000)
    pieces.push(String.fromCharCode(...bytes.subarray(start, start + 0x8000)));
  return btoa(pieces.join(''));
}
