import { Notifier } from '../core/notifier';

/** Where the teacher's account is open, as the backend's answers tell. Not kept: the next answer tells it again. */
export class SessionFlags {
  /** The account is in use on another phone. */
  readonly sessionElsewhere = new Notifier(false);
  /** The account was signed out on this phone. */
  readonly accountDisconnected = new Notifier(false);

  takenHere(): void {
    this.#set(false, false);
  }
  takenElsewhere(): void {
    this.#set(true, false);
  }
  releasedHere(): void {
    this.#set(false, true);
  }

  updateSessionFlags(path: string, status: number, code: string | undefined): void {
    if (status === 409 && code === 'SESSION_AILLEURS') this.#set(true, false);
    else if (status === 409 && code === 'COMPTE_DECONNECTE') this.#set(false, true);
    else if (status >= 200 && status < 300 && isBusinessPath(path)) this.#set(false, false);
  }

  #set(elsewhere: boolean, disconnected: boolean): void {
    this.sessionElsewhere.value = elsewhere;
    this.accountDisconnected.value = disconnected;
  }
}

// These are answered only to the phone that holds the account.
const businessPaths = [
  '/schools',
  '/classes',
  '/students',
  '/sync/operations',
  '/corbeille',
  '/fiches',
  '/generation/generate',
  '/compte/session/prendre',
];
const isBusinessPath = (path: string): boolean => businessPaths.some((start) => path.startsWith(start));
