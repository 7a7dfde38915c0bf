/*
 * Loads the director state and shows the teacher's attachments from it, or a waiting or error
 * panel while there is none. One reload serves the page's refresh, the retry and the changes made
 * in the section.
 */
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { AwaitedAnswer, noDirectorState, useDirectorState } from '../direction';
import { MyAttachmentsSection } from './MyAttachmentsSection';

/** The teacher's own classes in schools, also of a director who teaches. */
export default function MyClassScreen() {
  // The state is tested first, so a failure replaces the content only when there is no data. While
  // loading, the failure is held back and the panel waits instead.
  const { value: state, failure, loading, reload } = useDirectorState();
  return (
    <Page
      header={<ScreenHeader title={state?.data.directeur ? 'Ma classe' : 'Rattacher ma classe'} />}
      onRefresh={reload}
    >
      {state ? (
        <MyAttachmentsSection state={state} onChanged={reload} directs={!!state.data.directeur} />
      ) : (
        <AwaitedAnswer failure={loading ? undefined : (failure ?? noDirectorState)} onRetry={reload} />
      )}
    </Page>
  );
}
