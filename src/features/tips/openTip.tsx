import type { App } from '../../app';
import { routes } from '../../routes';
import { openPageByRoute, pageOfRoute } from '../home';
import { tips } from './tips';
import type { TipEntry } from './tipsFile';
import { TipSheet } from './TipSheet';

/** The screen that the tip speaks of, else its own page, else its text on a sheet. */
export async function openTip(app: App, tip: TipEntry): Promise<void> {
  const toPage = tip.destination && pageOfRoute(tip.destination);
  if (!toPage && tip.sections.length > 0) {
    await app.navigator.open(routes.tip, { tip }); // which marks it as read once it is seen
    return;
  }
  void app.service(tips).markTipRead(tip.id);
  await (toPage ? openPageByRoute(app, tip.destination!) : app.navigator.show(<TipSheet tip={tip} />));
}
