import { mayOpen } from '../../core/links';
import { valueAt } from '../../core/valueAt';
import type { Downloads, Outside, PickedFile, ShareResult } from '../platform';
import { printPdf } from './printPdf';
import { typeOf } from './fileTypes';

/**
 * Nothing is copied unasked: the browser tells neither where a file went nor whether it was kept, and questions the
 * teacher about every download after the first. `openFile` and `download` hand a file over when the teacher asks for it.
 */
export const browserDownloads: Downloads = { save: () => Promise.resolve(undefined) };

export const browserOutside: Outside = {
  openFile(name, bytes) {
    const shown = typeOf(name) === 'application/pdf' && navigator.pdfViewerEnabled;
    if (!shown || !open(addressOf({ name, bytes }))) download({ name, bytes });
    return Promise.resolve(true);
  },
  download(file) {
    download(file);
    return Promise.resolve(true);
  },
  openLink(address) {
    // without a tap the browser would drop the new window, and say nothing
    if (!mayOpen(address) || !navigator.userActivation.isActive) return Promise.resolve(false);
    follow(address, (link) => {
      if (address.startsWith('https:')) link.target = '_blank';
      link.rel = 'noopener noreferrer';
    });
    return Promise.resolve(true);
  },
  async share({ text, subject, files = [] }) {
    const data: ShareData = {
      ...(text !== undefined && { text }),
      ...(subject !== undefined && { title: subject }),
      ...(files.length > 0 && { files: files.map(asFile) }),
    };
    if (!navigator.canShare?.(data)) return 'unavailable';
    try {
      await navigator.share(data);
      return 'done';
    } catch (error) {
      return valueAt(shareFailures, (error as Error).name) ?? 'unavailable';
    }
  },
  print: (jobName, pdf) => printPdf(asFile({ name: `${jobName}.pdf`, bytes: pdf })),
};

const shareFailures = { AbortError: 'cancelled', NotAllowedError: 'needsTap' } satisfies Readonly<
  Record<string, ShareResult>
>;

const asFile = ({ name, bytes }: PickedFile) => new File([bytes], name, { type: typeOf(name) });

/** Kept long enough for a slow phone to read it, then freed. */
function addressOf(file: PickedFile): string {
  const address = URL.createObjectURL(asFile(file));
  setTimeout(() => URL.revokeObjectURL(address), 10 * 60_000);
  return address;
}
const download = (file: PickedFile) => follow(addressOf(file), (link) => (link.download = file.name));
function follow(address: string, prepare: (link: HTMLAnchorElement) => void): void {
  const link = document.createElement('a');
  link.href = address;
  prepare(link);
  link.click();
}
