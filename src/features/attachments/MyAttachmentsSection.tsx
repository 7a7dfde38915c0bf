/*
 * Brings together what ties a teacher to a school: asking to attach a class, the attachments that
 * exist, and the personnel sheet. The attachments and the conditions come from the caller's
 * director state, the school years from the phone's class list. A new request or a decision in a
 * row ends in the caller's reload; a row's changes are first merged into a copy of the list, which
 * goes along with that call.
 */
import { IdCard, Link } from 'lucide';
import { useApp } from '../../app';
import { isOpenAttachment } from '../../core/directorAnswers';
import { isYearOver, preparedSchoolYear } from '../../core/schoolYears';
import { routes } from '../../routes';
import { SectionCard } from '../../ui/cards/SectionCard';
import { TextButton } from '../../ui/TextButton';
import { useNotifier } from '../../ui/navigator';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import {
  attachClass,
  needsAnswer,
  type DirectorFetchResult,
  type DirectorState,
  type OwnAttachment,
  type Reload,
} from '../direction';
import { classHub } from '../schools';
import { AttachmentRow } from './AttachmentRow';
import css from './attachments.module.css';

interface MyAttachmentsSectionProps {
  /**
   * A state from an offline copy blocks attaching and the decisions in the rows; the personnel
   * sheet can still be opened.
   */
  state: Pick<DirectorFetchResult<DirectorState>, 'data' | 'fromOfflineCopy'>;
  onChanged: Reload<DirectorState>;
  /** The teacher directs the school as well. */
  directs?: boolean;
}

/** The teacher's classes in schools, and the personnel sheet for their directions. */
export function MyAttachmentsSection({ state, onChanged, directs }: MyAttachmentsSectionProps) {
  const app = useApp();
  const { navigator } = app;
  // Both may be absent from the answer. Without attachments their card is left out, and empty
  // conditions still let the rows render.
  const { mes_rattachements: attachments = [], consentement: conditions = {} } = state.data;
  const { classes } = useNotifier(app.service(classHub).state);
  const today = app.platform.clock.today();
  // Closed attachments stay in the list shown below, but they don't count for the new year's
  // notice.
  const open = attachments.filter(isOpenAttachment);
  // Undefined while the class list is not loaded, or when the phone does not have that class.
  const yearOf = ({ classroom_id }: OwnAttachment) =>
    classes?.entries.find(({ record }) => record.classroom_id === classroom_id)?.schoolYear;
  // The length test is needed because every() is true for an empty list: without it, a teacher
  // with nothing open would be told to renew. One open class of a year that isn't over is enough
  // to keep the notice away.
  const hasOnlyPastYears = open.length > 0 && open.every((one) => isYearOver(yearOf(one), today));
  const attach = async () => {
    // A falsy answer from attachClass means that there is nothing new to read.
    if (await attachClass(app, state.data)) void onChanged();
  };
  // In the rows' onChanged, the changed attachment is found by object identity, so just that entry
  // is replaced and the others pass through untouched. After a failed request no changes come:
  // spreading undefined adds nothing, and the list goes along with the same content.
  return (
    <>
      <SectionCard title="Rattacher ma classe à mon établissement">
        <p className="body-text">
          {directs
            ? "Vous tenez aussi une classe : rattachez-la avec le code de votre établissement, puis confirmez la demande dans l'onglet Enseignants."
            : "Votre directeur vous donne le code de l'établissement. Vous restez propriétaire de vos données : la direction les consulte sans pouvoir les modifier, et seulement avec votre accord."}
        </p>
        {hasOnlyPastYears && (
          <p className="emphasis">
            {frenchSpaces(
              `Nouvelle année : ajoutez votre classe ${preparedSchoolYear(today)}, rattachez-la avec le code, puis renvoyez votre fiche.`,
            )}
          </p>
        )}
        <div className={css.buttons}>
          <TextButton
            look="filled"
            icon={Link}
            label="Rattacher une classe"
            unavailable={state.fromOfflineCopy && needsAnswer}
            onTap={attach}
          />
        </div>
      </SectionCard>
      {attachments.length > 0 && (
        <SectionCard title="Mes rattachements">
          {attachments.map((attachment) => (
            <AttachmentRow
              key={attachment.id}
              attachment={attachment}
              conditions={conditions}
              offline={state.fromOfflineCopy}
              onChanged={(changes) =>
                onChanged({
                  mes_rattachements: attachments.map((one) => (one === attachment ? { ...one, ...changes } : one)),
                })
              }
            />
          ))}
        </SectionCard>
      )}
      <SectionCard title="Liste nominative du personnel">
        <p className="body-text">
          Votre directeur établit la liste nominative du personnel enseignant. Remplissez votre fiche (matricule,
          emploi, dates, contacts) puis envoyez-la&nbsp;: elle rejoint automatiquement la liste de votre établissement.
        </p>
        <div className={css.buttons}>
          <TextButton
            look="outlined"
            icon={IdCard}
            label="Ma fiche du personnel"
            onTap={() => navigator.open(routes.personnelSheet)}
            testId="ouvrir_fiche_personnel"
          />
        </div>
      </SectionCard>
    </>
  );
}
