import { render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { simulatedPhone } from '../src/platform/simulated/simulatedPhone';
import { AppView } from '../src/ui/navigation/AppView';
import { Navigator } from '../src/ui/navigator';
import './library';

/** A shared component on a phone of its own, with the navigator but without the services. */
export function showInApplication(content: ReactNode) {
  const phone = simulatedPhone(() => Promise.reject(new Error('no network in this test')));
  const navigator = new Navigator(phone);
  const view = (shown: ReactNode) => <AppView navigator={navigator} home={shown} />;
  const { rerender } = render(view(content));
  return { navigator, phone, screen, show: (next: ReactNode) => rerender(view(next)) };
}
