/*
 * Shows one row that leads to the updates route, marked with a count and another tint once a new
 * version is known. Its subtitle starts as a fixed sentence and follows the updates controller
 * after a short delay, when that module is imported and loaded.
 */
import { CloudDownload } from 'lucide';
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { HubRow } from '../../ui/cards/HubRow';
import { useNotifier } from '../../ui/navigator';
import { newVersion } from '../notifications';

/** What is known of the application's version; its code comes once the screen is seen. */
export function UpdatesRow() {
  const app = useApp();
  const found = useNotifier(app.service(newVersion));
  const [summary, setSummary] = useState('Gardez votre application à jour.');
  useEffect(() => {
    let ended = false;
    const follow = async () => {
      const { stateSummaryText, updates } = await import('../updates');
      const controller = app.service(updates);
      await controller.load();
      if (ended) return;
      const tell = () => setSummary(stateSummaryText(controller.state.value));
      stop = controller.state.subscribe(tell);
      tell();
    };
    // The row leads there all the same.
    let stop = app.platform.clock.after(300, () => void follow().catch(() => {}));
    // `stop` first cancels the timer, and later the subscription that replaces it. Between the
    // two, while the import or load() is still running, it has nothing left to cancel; `ended`
    // then keeps follow() from subscribing for a row that is gone.
    return () => {
      ended = true;
      stop();
    };
  }, [app]);
  return (
    <HubRow
      icon={CloudDownload}
      tint={found ? 'miel' : 'vert'}
      title="Mises à jour"
      subtitle={summary}
      {...(found && { count: 1 })}
      onTap={() => app.navigator.open(routes.updates)}
      testId="ligne_mises_a_jour"
    />
  );
}
