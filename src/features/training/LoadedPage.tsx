import type { ReactNode } from 'react';
import { WifiOff } from 'lucide';
import { networkErrorMessage, isConnectionFailure } from '../../core/failureMessages';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import type { useKeptContent } from './useKeptContent';

interface LoadedPageProps<T> {
  content: ReturnType<typeof useKeptContent<T>>;
  /** Said while the phone's copy is all there is. */
  offlineNotice: string;
  onRefresh?: () => Promise<unknown>;
  children: (value: T) => ReactNode;
}

/** A screen of « Formation continue » that the backend fills, or the phone in its place. */
export function LoadedPage<T>({ content, offlineNotice, children, ...page }: LoadedPageProps<T>) {
  const { value, fromCopy, failure, retry } = content;
  return (
    <Page header={<ScreenHeader title="Formation continue" />} {...page}>
      {value ? (
        <>
          {fromCopy && <NoticeCard tone="alerte" icon={WifiOff} message={offlineNotice} />}
          {children(value)}
        </>
      ) : (
        <LoadingOrErrorPanel
          {...(failure !== undefined && {
            message: networkErrorMessage(failure),
            offline: isConnectionFailure(failure),
            onRetry: retry,
          })}
        />
      )}
    </Page>
  );
}
