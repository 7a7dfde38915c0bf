/*
 * Shows one week of one class and takes the director's decision about it. The answer of
 * `useDirectorAnswer` is overlaid with what `heldDecisions` has noted for the same text, then goes
 * down to `Journal` and `Day`, which just draw it. `DecisionBar` closes the screen with the
 * decision as its result, for the list that opened it. The two decisions take different ways: a
 * request for correction is sent from here before closing, while a visa is handed back unsent and
 * the list sends it.
 */
import type { Received } from '../../../api/answerForm';
import type { JournalAnswer, SentDay, SentJournal } from '../../../core/directorAnswers';
import { BegunWork } from '../../../data/begunWork';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { textLengths } from '../../../core/textLengths';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { useBackAnswer, useNotifier, useRoute } from '../../../ui/navigator';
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
import { heldDecisions } from '../shared/heldDecisions';
import { columnLabel, sharedName, statusLine } from './journalTexts';
import css from './journals.module.css';
import { WeeklyRegisterCard } from './WeeklyRegisterCard';

interface JournalToVisaScreenProps {
  establishment: string;
  journal: string;
  /**
   * Needed for the key of the kept answer; the request itself takes just the journal.
   */
  attachment: string;
  /** Of the class. */
  name: string;
}

/** One week of one class, as its teacher sent it. */
export default function JournalDetailScreen({ establishment, journal, attachment, name }: JournalToVisaScreenProps) {
  const app = useApp();
  // The list builds the same key when it changes the kept answer after a decision. If the two
  // differed, a week read offline would still show its old status.
  const entry = `journal|${attachment}|${journal}`;
  const { value: read, failure, reload } = useDirectorAnswer(establishment, entry, (api) => api.fetchJournal(journal));
  // The id in the answer goes first, because a week that was sent again has another one than the
  // list knew. Until an answer is there, the id of the route stands in.
  const id = String(read?.data.id ?? journal);
  const decided = useNotifier(app.service(heldDecisions).made).get(id);
  // Where nothing was decided, `decided` is undefined and spreading it changes nothing. Otherwise
  // its `statut` replaces the received one, so the line below hides the buttons for a week already
  // decided here.
  const answer = read && { ...read, data: { ...read.data, ...decided } };
  const mayDecide = answer?.data.statut === 'SOUMIS' && !answer.fromOfflineCopy;
  return (
    <Page
      header={<ScreenHeader title={name} />}
      footer={mayDecide && <DecisionBar journal={journal} id={id} onRefused={reload} />}
    >
      {answer ? <Journal answer={answer} /> : <AwaitedAnswer failure={failure} onRetry={reload} />}
    </Page>
  );
}

function Journal({ answer }: { answer: DirectorFetchResult<Received<JournalAnswer>> }) {
  const { data } = answer;
  // The order matters: `soumis_le` falls back on `lundi`, which must be bound before it. Both are
  // compared as text further down: a week sent on 2026-10-09 is past its Monday 2026-10-05, so the
  // register card appears even without a register. With no sending date the two are equal and the
  // card appears too.
  const { semaine, version = 1, registre, lundi = '', soumis_le = lundi } = data;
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
        {data.statut === 'SOUMIS' && data.commentaire && (
          <p>{frenchSpaces(`Correction demandée : ${data.commentaire}`)}</p>
        )}
        <strong>{frenchSpaces(statusLine(data))}</strong>
      </SectionCard>
      {/* A week that was sent before it began has no register yet. */}
      {(registre || soumis_le >= lundi) && <WeeklyRegisterCard register={registre} />}
      {(content.jours ?? []).map((day, index) => (
        <Day key={index} day={day} content={content} />
      ))}
    </>
  );
}

/**
 * A day without `cases` counts as one with no cells and says so. The keys of `cases` are column
 * keys, which `columnLabel` looks up in the whole journal's content.
 */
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

/**
 * A result without `id` tells the list that the outcome is unknown, so it reads again instead of
 * noting a decision.
 */
const unsure = {};

interface DecisionBarProps {
  journal: string;
  /** Of the text that is shown: the decision holds for no other. */
  id: string;
  /**
   * Called after a failure of whatever kind, not just when the server refuses.
   */
  onRefused: () => Promise<void>;
}
function DecisionBar({ journal, id, onRefused }: DecisionBarProps) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { close, navigator, showFailure } = useRoute();
  // Both drafts are named after the journal of the route, not after `id`. So a comment survives
  // when the teacher's newer text, with its new id, replaces the one on screen. The state
  // initialiser creates each object once per mount.
  const [begun] = useState(() => new BegunWork(app.platform, `correction_commencee_${journal}`));
  const [busy, setBusy] = useState(false);
  // Stays true once set: even after a later reload, going back must still make the list read
  // again.
  const [failed, setFailed] = useState(false);
  // What could not be sent is there again at the next attempt, also after a restart.
  const [unsent] = useState(() => new BegunWork(app.platform, `correction_non_envoyee_${journal}`));
  // The answer alone may have been lost: the list behind then knows the decision.
  useBackAnswer(busy || failed ? unsure : undefined);
  // The comment is stored before the request and forgotten after it succeeded, so a failure in
  // between leaves it as `initial` for the next attempt. An empty or cancelled dialog ends here
  // without a request.
  const sendBack = async () => {
    const initial = unsent.readTexts()?.['texte'] ?? '';
    const commentaire = await askText(navigator, { ...correction, initial, begun });
    if (!commentaire) return;
    setBusy(true);
    void unsent.keep(JSON.stringify({ texte: commentaire }));
    try {
      await api.decideJournal(id, false, commentaire);
      unsent.forget();
      // The server has the decision already; the list just notes it and must not send it again.
      close({ id, statut: 'A_REVOIR', commentaire });
    } catch (failure) {
      showFailure(directorErrorText(failure));
      setFailed(true);
      setBusy(false);
      void onRefused(); // the teacher may have sent another text
    }
  };
  return (
    <PageFoot>
      <div className={css.decision}>
        <TextButton look="outlined" label="À revoir" onTap={busy ? undefined : sendBack} />
        <TextButton look="filled" label="Viser" onTap={busy ? undefined : () => close({ id, statut: 'VISE' })} />
      </div>
    </PageFoot>
  );
}

const correction = {
  title: 'Demander une correction',
  label: "Commentaire pour l'enseignant (obligatoire)",
  confirm: 'Envoyer',
  lines: 3,
  maxLength: textLengths.commentaire,
};
