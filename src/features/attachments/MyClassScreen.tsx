import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { AwaitedAnswer, noDirectorState, useDirectorState } from '../direction';
import { MyAttachmentsSection } from './MyAttachmentsSection';

/** The classes that a director teaches. */
export default function MyClassScreen() {
  const { value: state, failure, loading, reload } = useDirectorState();
  return (
    <Page header={<ScreenHeader title="Ma classe" />} onRefresh={reload}>
      {state ? (
        <MyAttachmentsSection state={state} onChanged={reload} directs />
      ) : (
        <AwaitedAnswer failure={loading ? undefined : (failure ?? noDirectorState)} onRetry={reload} />
      )}
    </Page>
  );
}
