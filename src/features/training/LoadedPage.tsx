import type { ReactNode } from 'react';
import { WifiOff } from 'lucide';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LateNotice } from '../../ui/states/LateNotice';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import type { Loaded } from '../../ui/states/useLoaded';

interface LoadedPageProps<T> {
  content: Loaded<T>;
  /** Said while the phone's copy is all there is. */
  offlineNotice: string;
  children: (value: T) => ReactNode;
}

/** A screen of « Formation continue » that the backend fills, or the phone in its place. */
export function LoadedPage<T>({ content, offlineNotice, children }: LoadedPageProps<T>) {
  const { value, fromPhone, failure, retry } = content;
  return (
    <Page header={<ScreenHeader title="Formation continue" />} onRefresh={retry}>
      {value ? (
        <>
          <LateNotice>{fromPhone && <NoticeCard tone="alerte" icon={WifiOff} message={offlineNotice} />}</LateNotice>
          {children(value)}
        </>
      ) : (
        <LoadingOrErrorPanel message={failure} onRetry={retry} />
      )}
    </Page>
  );
}
