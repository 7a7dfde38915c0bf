/*
 * Lists the pupils of a class by name so that a teacher can tick who received the school kit or a
 * manual, then produces a document from those ticks. The entries live in the form that
 * `openedDistributions` gives for the mode and class. The screen reads them through `useNotifier`
 * and writes by handing `change` a function from the former entries to the new ones, so a tick
 * comes back to its row as a new entry. A parent edited in a kit row goes through `keepParent`
 * instead. Failures of either way end in `told`, as a timed message.
 */
import { CheckCheck, Download, FileSpreadsheet, FileText, FileType } from 'lucide';
import { useCallback, useMemo, useRef, useState } from 'react';
import { useApp } from '../../app';
import { counted } from '../../core/numbers';
import type { ForClass } from '../../core/activeClass';
import { networkErrorMessage } from '../../core/failureMessages';
import type { PupilRecord } from '../../data/records';
import { BigButton } from '../../ui/BigButton';
import { SectionCard } from '../../ui/cards/SectionCard';
import { SegmentedChoice } from '../../ui/choices/SegmentedChoice';
import { useNotifier, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { Sheet } from '../../ui/Sheet';
import { SheetAction } from '../../ui/SheetAction';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { sortPupilsByName } from '../../data/pupilOrder';
import { namesakeTexts } from '../pupils';
import { activeClassOf, ActiveClassPage, useClassLabel, type ClassEntry } from '../schools';
import { entryOf, hasReceived, pupilKey, receivedCounts, withReceived, type Parent } from './classDistribution';
import {
  manualLabels,
  manuals,
  type PupilDistributionEntry,
  type DistributionMode,
  type Manual,
} from './distributionEntry';
import css from './KitsDistributionScreen.module.css';
import { openedDistributions } from './openDistribution';
import { keepParent } from './parents';
import { distributionTitles, produceDistributionDocument, type DistributionFormat } from './produceDocument';
import { KitRow, ManualRow } from './PupilRows';

/** Who of a class received the school kit, or the manuals. */
export default function KitsDistributionScreen({ mode, schoolClass }: ForClass & { mode: DistributionMode }) {
  return (
    <ActiveClassPage schoolClass={schoolClass} title={distributionTitles[mode]}>
      {(entry) => <DistributionOfClass mode={mode} entry={entry} />}
    </ActiveClassPage>
  );
}

function DistributionOfClass({ mode, entry }: { mode: DistributionMode; entry: ClassEntry }) {
  const app = useApp();
  const classLabel = useClassLabel(activeClassOf(entry));
  const route = useRoute();
  const { showTimedMessage } = route;
  // The initialiser runs once, so the form stays the same while this component is mounted, even
  // when `entry` arrives as a new object.
  const [opened] = useState(() => app.service(openedDistributions)(mode, entry));
  const entries = useNotifier(opened.current);
  const [subject, setSubject] = useState<Manual>('francais');
  const [busy, setBusy] = useState(false);
  // Undefined for kits, which makes `hasReceived` and `withReceived` work on the entry's own
  // `recu`. With a manual they go to `manuels[manual]`.
  const manual = mode === 'manuels' ? subject : undefined;
  const classPupils = entry.record.eleves;
  const pupils = useMemo(() => sortPupilsByName(classPupils), [classPupils]);
  const today = app.platform.clock.today();
  const namesakes = useMemo(() => namesakeTexts(classPupils, today), [classPupils, today]);
  // Counted over the pupils now in the class: an entry kept for someone who left does not raise
  // the figures.
  const { received, boys, girls, others } = receivedCounts(pupils, entries, manual);

  // A failed save becomes a message and the promise still resolves, so callers may drop it without
  // an unhandled rejection.
  const told = useCallback(
    (kept: Promise<void>) => kept.catch((failure: unknown) => showTimedMessage(networkErrorMessage(failure))),
    [showTimedMessage],
  );
  const change = useCallback((edit: Parameters<typeof opened.change>[0]) => told(opened.change(edit)), [opened, told]);
  // Stable between renders because the rows are memoised: a new function each time would redraw
  // the whole list for one tick. The other entries are carried over as the same objects.
  const changeOne = useCallback(
    (key: string, next: PupilDistributionEntry) => change((all) => ({ ...all, [key]: next })),
    [change],
  );
  const changeParent = useCallback(
    (pupil: PupilRecord, parent: Parent) => told(keepParent(app, entry, opened, pupil, parent)),
    [app, entry, opened, told],
  );
  // Each new entry is worked out from `all`, what the form hands to the edit, and not from the
  // `entries` of this render. The callback gets the pupil and their present tick.
  const tick = (isTicked: (pupil: PupilRecord, now: boolean) => boolean) =>
    change((all) => {
      const ticked = (one: PupilRecord) => {
        const now = entryOf(all, one);
        return withReceived(now, manual, isTicked(one, hasReceived(now, manual)));
      };
      // `all` comes first so that entries of those outside the list, such as pupils who left,
      // survive.
      return { ...all, ...Object.fromEntries(pupils.map((one) => [pupilKey(one), ticked(one)])) };
    });
  /** What all were given last: who has another tick since was touched by himself. */
  const given = useRef(false);
  const tickAll = (recu: boolean) => () => {
    // Taken before `tick` changes anything: the undo below has no other source for the former
    // ticks.
    const served = new Set(pupils.filter((one) => hasReceived(entryOf(entries, one), manual)));
    given.current = recu;
    void tick(() => recu);
    // Who was served so far is written nowhere else.
    if (served.size > 0 && served.size < pupils.length)
      showTimedMessage(recu ? 'Tous les élèves sont cochés.' : 'Tous les élèves sont décochés.', {
        label: 'Annuler',
        undone: 'Cases remises comme avant.',
        // Who still has the tick given last returns to the snapshot; who differs from it was
        // touched since and stays. With only A served among A, B and C, « Tout cocher » ticks the
        // three. If B is then unticked by hand, undoing leaves A ticked, B unticked as touched,
        // and C unticked from the snapshot. The ref is read when the undo runs, so it follows a
        // later « Tout décocher » where `recu` would still say true.
        run: () => tick((one, now) => (now === given.current ? served.has(one) : now)),
      });
  };
  const produce = async () => {
    // Closing the sheet without a choice gives no format, and then nothing is produced.
    const format = await app.navigator.show<DistributionFormat>(
      <FormatChooserSheet title={distributionTitles[mode]} />,
    );
    if (format) await produceDistributionDocument(app, route, { mode, entry, opened, format, onBusy: setBusy });
  };

  return (
    <Page
      header={<ScreenHeader title={distributionTitles[mode]} subtitle={classLabel} />}
      footer={
        <PageFoot>
          <BigButton
            icon={Download}
            label={busy ? 'Préparation…' : 'Produire le document'}
            busy={busy}
            unavailable={pupils.length === 0 && "Cette classe n'a pas encore d'élèves."}
            onTap={produce}
            testId="produire_document_classe"
          />
        </PageFoot>
      }
    >
      {manual && <SegmentedChoice label="Manuel" options={subjects} value={subject} onChange={setSubject} />}
      <SectionCard
        title={`${received} / ${counted(pupils.length, 'élève')} ${pupils.length > 1 ? 'ont' : 'a'} reçu ${manual ? `le manuel de ${manualLabels[manual].toLowerCase()}` : 'le kit'}`}
      >
        <p className="emphasis">
          {frenchSpaces(`Garçons : ${boys} · Filles : ${girls}${others > 0 ? ` · Genre non précisé : ${others}` : ''}`)}
        </p>
        <p className="body-text">{frenchSpaces(instructions[mode])}</p>
      </SectionCard>
      <div className={css.all}>
        <TextButton icon={CheckCheck} label="Tout cocher" onTap={tickAll(true)} testId="tout_cocher" />
        <TextButton label="Tout décocher" onTap={tickAll(false)} />
      </div>
      {pupils.map((pupil, index) => {
        const apart = namesakes.get(pupil.student_id);
        const given = { pupil, number: index + 1, apart, entry: entryOf(entries, pupil), onChange: changeOne };
        // Pupils without an identifier fall back on their position, since React needs distinct
        // keys among siblings. Their entry is stored under `pupilKey`, which uses the name
        // instead.
        const key = pupil.student_id || index;
        // The key does not hold the manual, so changing subject keeps each row mounted, and a
        // state that was unfolded stays unfolded for the other book.
        return manual ? (
          <ManualRow key={key} {...given} manual={manual} />
        ) : (
          <KitRow key={key} {...given} onParent={changeParent} />
        );
      })}
    </Page>
  );
}

const subjects = manuals.map((value) => ({ value, label: manualLabels[value] }));
const instructions: Readonly<Record<DistributionMode, string>> = {
  kits: "Cochez les élèves servis. Touchez un nom pour compléter le parent : il est gardé dans la fiche de l'élève.",
  manuels: "Cochez les élèves servis, puis indiquez l'état du manuel et s'il est à renouveler.",
};

function FormatChooserSheet({ title }: { title: string }) {
  // What `close` is given becomes the answer `produce` waits for, so these are values of
  // `DistributionFormat` and not the labels: « Word » answers `DOCX`.
  const { close } = useRoute();
  return (
    <Sheet title={title}>
      <p className="body-text">Le document est produit avec votre saisie.</p>
      <SheetAction icon={FileText} label="PDF" onTap={() => close('PDF')} />
      <SheetAction icon={FileType} label="Word" onTap={() => close('DOCX')} />
      <SheetAction icon={FileSpreadsheet} label="Excel" onTap={() => close('XLSX')} />
    </Sheet>
  );
}
