import { Info } from 'lucide';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { DirectorNotice, noDirectorState, useDirectorState } from '../direction';
import { MyAttachmentsSection } from './MyAttachmentsSection';

/** The classes that a director teaches. */
export default function MyClassScreen() {
  const { value: state, failure, loading, reload } = useDirectorState();
  return (
    <Page header={<ScreenHeader title="Ma classe" />} onRefresh={reload}>
      {state ? (
        <MyAttachmentsSection state={state} onChanged={reload} directs />
      ) : loading ? (
        <LoadingOrErrorPanel />
      ) : (
        <DirectorNotice icon={Info} text={failure ?? noDirectorState} />
      )}
    </Page>
  );
}
