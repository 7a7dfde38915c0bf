import { directorErrorText } from '../../api/directorApi';
import type { App } from '../../app';
import { AppError } from '../../core/errors';
import { routes } from '../../routes';
import type { RouteInside } from '../../ui/navigation/useRoute';
import type { MessageAction } from '../../ui/navigation/TimedMessages';

/** Where nothing could be sent because no class is in a school, the message leads to where one is attached. */
export const attachFirst = ({ navigator }: App, failure: unknown): MessageAction | undefined =>
  failure instanceof AppError && failure.code === 'AUCUNE_CLASSE_RATTACHEE'
    ? { label: 'Rattacher ma classe', run: () => void navigator.open(routes.attachments) }
    : undefined;

export function tellNotSent(app: App, { showFailure, showTimedMessage }: RouteInside, failure: unknown): void {
  const text = directorErrorText(failure);
  const action = attachFirst(app, failure);
  if (action) showTimedMessage(text, action);
  else showFailure(text);
}
