import { Info } from 'lucide';
import { directorErrorText } from '../../api/directorApi';
import { useApp } from '../../app';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { DirectorNotice, directorStatus, type DirectorState } from '../direction';
import { MyAttachmentsSection } from './MyAttachmentsSection';

/** The classes that a director teaches. */
export default function MyClassScreen() {
  const { api } = useApp().service(directorStatus);
  const {
    value: data,
    failure,
    retry,
  } = useLoaded<DirectorState>(() => api.fetchState(), { reasonOf: directorErrorText });
  return (
    <Page header={<ScreenHeader title="Ma classe" />} onRefresh={retry}>
      {data ? (
        <MyAttachmentsSection state={{ data, fromOfflineCopy: false }} onChanged={retry} directs />
      ) : failure === undefined ? (
        <LoadingOrErrorPanel />
      ) : (
        <DirectorNotice icon={Info} text={failure} />
      )}
    </Page>
  );
}
