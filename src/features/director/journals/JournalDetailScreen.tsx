import type { Received } from '../../../api/answerForm';
import type { JournalAnswer, SentDay, SentJournal } from '../../../core/directorAnswers';
import { BegunWork } from '../../../data/begunWork';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { useBackAnswer, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageFoot } from '../../../ui/pages/PageFoot';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import {
  directorStatus,
  useDirectorAnswer,
  AwaitedAnswer,
  FreshnessLine,
  type DirectorFetchResult,
} from '../../direction';
import { columnLabel, sharedName, statusLine } from './journalTexts';
import css from './journals.module.css';
import { WeeklyRegisterCard } from './WeeklyRegisterCard';

interface JournalToVisaScreenProps {
  establishment: string;
  journal: string;
  attachment: string;
  /** Of the class. */
  name: string;
}

/** One week of one class, as its teacher sent it; answers what was decided. */
export default function JournalDetailScreen({ establishment, journal, attachment, name }: JournalToVisaScreenProps) {
  const status = useApp().service(directorStatus);
  const entry = `journal|${attachment}|${journal}`;
  const {
    value: answer,
    failure,
    reload,
  } = useDirectorAnswer(establishment, entry, (api) => api.fetchJournal(journal));
  const keepDecision = async (decision: Decision) => {
    const visa_nom = (await status.keptState())?.data.directeur?.role?.nom;
    await status.changeKeptAnswer(establishment, entry, { ...decision, visa_nom });
  };
  const mayDecide = answer?.data.statut === 'SOUMIS' && !answer.fromOfflineCopy;
  return (
    <Page
      header={<ScreenHeader title={name} />}
      footer={mayDecide && <DecisionBar journal={journal} onDecided={keepDecision} />}
    >
      {answer ? <Journal answer={answer} /> : <AwaitedAnswer failure={failure} onRetry={reload} />}
    </Page>
  );
}

function Journal({ answer }: { answer: DirectorFetchResult<Received<JournalAnswer>> }) {
  const { data } = answer;
  const { semaine, version = 1, registre } = data;
  const content = data.contenu ?? {};
  const teacher = sharedName(data);
  return (
    <>
      <FreshnessLine answer={answer} />
      <SectionCard>
        <h2 className="title">{`Semaine ${semaine ?? ''}${content.revision ? ' (révision)' : ''}`}</h2>
        <p className="body-text">{content.periode?.replaceAll(' / ', '\u00A0/\u00A0')}</p>
        {teacher && <p>{teacher}</p>}
        {version > 1 && (
          <p className="body-text">{frenchSpaces(`Version ${version} : texte renvoyé par l'enseignant.`)}</p>
        )}
        <strong>{frenchSpaces(statusLine(data))}</strong>
      </SectionCard>
      <WeeklyRegisterCard register={registre} />
      {(content.jours ?? []).map((day, index) => (
        <Day key={index} day={day} content={content} />
      ))}
    </>
  );
}

function Day({ day: { nom, date, cases = {} }, content }: { day: Received<SentDay>; content: Received<SentJournal> }) {
  const cells = Object.entries(cases);
  return (
    <SectionCard title={[nom, date].filter(Boolean).join(' ')}>
      {cells.length === 0 && <p className="body-text">Aucune séance inscrite.</p>}
      {cells.map(([column, lessons]) => (
        <section key={column} className={css.subject}>
          <h3 className={css.label}>{columnLabel(content, column)}</h3>
          {lessons.map(([label, text], index) => (
            <p key={index}>{frenchSpaces([label, text].filter(Boolean).join(' : '))}</p>
          ))}
        </section>
      ))}
    </SectionCard>
  );
}

const unsure = {};

type Decision = Pick<JournalAnswer, 'statut' | 'decide_le' | 'commentaire'>;
interface DecisionBarProps {
  journal: string;
  onDecided: (decision: Decision) => Promise<void>;
}
function DecisionBar({ journal, onDecided }: DecisionBarProps) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { close, navigator, showFailure } = useRoute();
  const [begun] = useState(() => new BegunWork(app.platform, `correction_commencee_${journal}`));
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);
  // What could not be sent is there again at the next attempt, also after a restart.
  const [unsent] = useState(() => new BegunWork(app.platform, `correction_non_envoyee_${journal}`));
  // The answer alone may have been lost: the list behind then knows the decision.
  useBackAnswer(busy || failed ? unsure : undefined);
  const decide = async (approved: boolean) => {
    const initial = unsent.readTexts()?.['texte'] ?? '';
    const comment = approved ? null : await askText(navigator, { ...correction, initial, begun });
    if (comment === undefined) return;
    setBusy(true);
    if (comment) void unsent.keep(JSON.stringify({ texte: comment }));
    try {
      await api.decideJournal(journal, approved, comment);
      const decide_le = app.platform.clock.now().toISOString();
      unsent.forget();
      const statut = approved ? 'VISE' : 'A_REVOIR';
      void onDecided({ statut, decide_le, commentaire: comment });
      close({ statut });
    } catch (failure) {
      showFailure(directorErrorText(failure));
      setFailed(true);
      setBusy(false);
    }
  };
  return (
    <PageFoot>
      <div className={css.decision}>
        <TextButton look="outlined" label="À revoir" onTap={busy ? undefined : () => decide(false)} />
        <TextButton look="filled" label="Viser" onTap={busy ? undefined : () => decide(true)} />
      </div>
    </PageFoot>
  );
}

const correction = {
  title: 'Demander une correction',
  label: "Commentaire pour l'enseignant (obligatoire)",
  confirm: 'Envoyer',
  lines: 3,
  maxLength: 500,
};
