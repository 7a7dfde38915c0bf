import { useApp, type App } from '../../app';
import { routes } from '../../routes';
import { HelpBubbles } from '../../ui/help/HelpBubbles';
import { HelpButton } from '../../ui/help/HelpButton';
import type { HelpPanelContent } from '../../ui/help/HelpPanel';
import type { Navigator } from '../../ui/navigator';

/** How a screen is used, and from there the whole help. */
export async function showHelp(navigator: Navigator, content: HelpPanelContent): Promise<void> {
  const { showHelpPanel } = await import('../../ui/help/HelpPanel');
  if (await showHelpPanel(navigator, content)) void navigator.open(routes.help);
}

const helpBubbles = (app: App) => new HelpBubbles(app.platform.preferences);

/** In a screen's header. The first one seen points itself out, until the teacher has closed its bubble. */
export function ScreenHelpButton(content: HelpPanelContent) {
  const app = useApp();
  return <HelpButton bubbles={app.service(helpBubbles)} onTap={() => showHelp(app.navigator, content)} />;
}
