import {
  appendFileSync,
  closeSync,
  existsSync,
  fdatasyncSync,
  fstatSync,
  ftruncateSync,
  mkdirSync,
  openSync,
  readSync,
  renameSync,
} from 'node:fs';
import path from 'node:path';
import { Data } from './data';
import type { Change } from './tables';

/**
 * Data kept in one file: a line for each transaction, added before the request is answered, so that a killed process
 * loses nothing it confirmed. Opening writes the file anew (beside it, then renamed) without what was replaced since,
 * and so does a change once most of the file is of that kind; so only one process may use it.
 */
export function openDataFile(file: string, mostReplaced = 200_000_000): Data {
  let target: number | undefined;
  let largest = 0;
  const data = new Data((changes) => {
    append(target!, changes);
    if (fstatSync(target!).size <= largest) return;
    try {
      begin();
    } catch (error) {
      console.error(error); // the change itself is kept, in the file as it was
      largest *= 2;
    }
  });
  const begin = () => {
    writeAnew(`${file}.part`, data);
    const anew = openSync(`${file}.part`, 'a');
    renameSync(`${file}.part`, file);
    if (target !== undefined) closeSync(target);
    target = anew;
    largest = 2 * fstatSync(anew).size + mostReplaced;
  };
  if (existsSync(file)) read(file, data);
  mkdirSync(path.dirname(file), { recursive: true });
  begin();
  return data;
}

const lineOf = (changes: readonly Change[]) => `${JSON.stringify(changes)}\n`;

function append(file: number, changes: readonly Change[]): void {
  const { size } = fstatSync(file);
  try {
    appendFileSync(file, lineOf(changes));
    fdatasyncSync(file);
  } catch (error) {
    // The next line must not be glued to half of this one.
    ftruncateSync(file, size);
    throw error;
  }
}

// The whole file may be larger than a text can be: it is written and read in portions.
const portion = 1 << 24;

function writeAnew(file: string, data: Data): void {
  const target = openSync(file, 'w');
  let text = '';
  for (const change of data.everything()) {
    text += lineOf([change]);
    if (text.length < portion) continue;
    appendFileSync(target, text);
    text = '';
  }
  appendFileSync(target, text);
  fdatasyncSync(target);
  closeSync(target);
}

function read(file: string, data: Data): void {
  let number = 0;
  for (const line of linesOf(file)) {
    number++;
    try {
      data.load(JSON.parse(line) as Change[]);
    } catch (error) {
      throw new Error(`${file} est abîmé à la ligne ${number} : ${(error as Error).message}`, { cause: error });
    }
  }
}

/** Without what follows the last line break: a killed process leaves half a line at most, of a request never answered. */
function* linesOf(file: string): Generator<string> {
  const source = openSync(file, 'r');
  const chunk = Buffer.allocUnsafe(portion);
  let rest = Buffer.alloc(0);
  try {
    for (let size = readSync(source, chunk); size > 0; size = readSync(source, chunk)) {
      const bytes = Buffer.concat([rest, chunk.subarray(0, size)]);
      let start = 0;
      for (let end = bytes.indexOf('\n'); end >= 0; end = bytes.indexOf('\n', start)) {
        yield bytes.toString('utf8', start, end);
        start = end + 1;
      }
      rest = bytes.subarray(start);
    }
  } finally {
    closeSync(source);
  }
}
