import { Component, type ReactNode } from 'react';
import { ScreenFailure } from './ScreenFailure';

/** A screen that fails takes no other with it: the teacher goes back, or tries again. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  /** Nobody else does. */
  override componentDidCatch(failure: unknown) {
    console.error('[écran]', failure);
  }
  override render() {
    if (!this.state.failed) return this.props.children;
    return (
      <ScreenFailure
        title="Cet écran a rencontré un problème"
        text="Vos données restent sur ce téléphone. Réessayez, ou revenez à l'écran précédent."
        onRetry={() => this.setState({ failed: false })}
      />
    );
  }
}
