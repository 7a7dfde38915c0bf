import {
  appendFileSync,
  closeSync,
  existsSync,
  fdatasyncSync,
  fstatSync,
  ftruncateSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
} from 'node:fs';
import path from 'node:path';
import { Data } from './data';
import type { Change } from './tables';

/**
 * Data kept in one file: a line for each transaction, added before the request is answered, so that a killed process
 * loses nothing it confirmed. Opening writes the file anew (beside it, then renamed) without what was replaced since;
 * so only one process may use it.
 */
export function openDataFile(file: string): Data {
  let target: number | undefined;
  const data = new Data((changes) => append(target!, [changes]));
  if (existsSync(file)) read(file, data);
  mkdirSync(path.dirname(file), { recursive: true });
  const fresh = openSync(`${file}.part`, 'w');
  append(
    fresh,
    [...data.everything()].map((change) => [change]),
  );
  closeSync(fresh);
  renameSync(`${file}.part`, file);
  target = openSync(file, 'a');
  return data;
}

function append(file: number, transactions: readonly (readonly Change[])[]): void {
  const { size } = fstatSync(file);
  try {
    appendFileSync(file, transactions.map((changes) => `${JSON.stringify(changes)}\n`).join(''));
    fdatasyncSync(file);
  } catch (error) {
    // The next line must not be glued to half of this one.
    ftruncateSync(file, size);
    throw error;
  }
}

function read(file: string, data: Data): void {
  const lines = readFileSync(file, 'utf8').split('\n');
  // A killed process leaves half a line at most, of a request that it never answered.
  lines.pop();
  for (const [index, text] of lines.entries()) {
    try {
      data.load(JSON.parse(text) as Change[]);
    } catch (error) {
      throw new Error(`${file} est abîmé à la ligne ${index + 1} : ${(error as Error).message}`, { cause: error });
    }
  }
}
