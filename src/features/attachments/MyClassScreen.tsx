import { Info } from 'lucide';
import { useApp } from '../../app';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { DirectorNotice, directorStatus, useDirectorAnswer, type DirectorState } from '../director';
import { MyAttachmentsSection } from './MyAttachmentsSection';

/** The classes that a director teaches. */
export default function MyClassScreen() {
  const { api } = useApp().service(directorStatus);
  const { value: data, error, update } = useDirectorAnswer<DirectorState>(() => api.fetchState());
  return (
    <Page header={<ScreenHeader title="Ma classe" />} onRefresh={update}>
      {data ? (
        <MyAttachmentsSection state={{ data, fromOfflineCopy: false }} onChanged={update} directs />
      ) : error === undefined ? (
        <LoadingOrErrorPanel />
      ) : (
        <DirectorNotice icon={Info} text={error} />
      )}
    </Page>
  );
}
