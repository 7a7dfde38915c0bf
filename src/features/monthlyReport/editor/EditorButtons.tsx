/*
 * Offers the actions that fit the state of the report: correcting when it is finalised, saving and
 * finalising while it is a draft. The editing state tells which action is running and whether two
 * versions are in conflict, and the buttons follow it.
 */
import { CircleCheck, Pencil, Save } from 'lucide';
import { BigButton } from '../../../ui/BigButton';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { isReportFinalised } from '../store/loadResult';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import css from './editor.module.css';
import { correctReport, finaliseReport, saveReport } from './editorActions';
import type { ReportEditing } from './reportEditing';

export function EditorButtons({ editing }: { editing: ReportEditing }) {
  const route = useRoute();
  const { busy, result } = useNotifier(editing.state);
  // Withholds the handler while something is running, whichever button started it, so a second tap
  // can't start another action meanwhile.
  const unless = (held: unknown, act: (editing: ReportEditing, route: RouteInside) => Promise<unknown>) =>
    held ? undefined : () => act(editing, route);
  // "replaces" covers both correcting and finalising. During a conflict it is not shown on the
  // button for finalising, which then gives the reason why it is unavailable; saving stays
  // possible.
  return (
    <footer className={css.buttons}>
      {isReportFinalised(result) ? (
        <BigButton
          icon={Pencil}
          label="Corriger (nouvelle version)"
          busy={busy === 'replaces'}
          onTap={unless(busy, correctReport)}
          testId="rm_corriger"
        />
      ) : (
        <>
          <BigButton
            secondary
            icon={Save}
            label="Enregistrer"
            busy={busy === 'saves'}
            onTap={unless(busy, saveReport)}
            testId="rm_enregistrer"
          />
          <BigButton
            icon={CircleCheck}
            label="Finaliser"
            busy={busy === 'replaces' && !result.conflict}
            unavailable={result.conflict && "Choisissez d'abord la version à garder."}
            onTap={unless(busy, finaliseReport)}
            testId="rm_finaliser"
          />
        </>
      )}
    </footer>
  );
}
