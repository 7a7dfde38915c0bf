/*
 * Lets a teacher check the figures of one class, name who signs, type songs and poems, and build
 * the table as PDF or Word. The class entry goes through recapOf into counts, which are shown here
 * and handed to the document builder. What is typed lives in the entries state and is written to
 * the preferences under the class id at each change. A press on a button joins the counts, the
 * typed entries and the signatories supplied by makeSignedDocument into one input for the builder.
 */
import { useMemo, useState } from 'react';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { isFeminineCivility } from '../../core/civility';
import { headcountBySex } from '../../core/sexes';
import { currentSchoolYearLabel } from '../../core/schoolYears';
import { joinedFileName } from '../../documents/fileNames';
import { signatoryTitle } from '../../documents/signatories';
import { routes } from '../../routes';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SectionCard } from '../../ui/cards/SectionCard';
import { TextField } from '../../ui/fields/TextField';
import { useNotifier, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PdfWordButtons } from '../../ui/pages/PdfWordButtons';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useTeacherOfClass } from '../direction';
import { makeSignedDocument } from '../documents';
import { teacherProfile, type TeacherProfile } from '../../data/teacherProfile';
import { activeClassOf, ActiveClassPage, classDisplayName, NoPupils, useClassLabel, type ClassEntry } from '../schools';
import { notCounted, recapOf } from './classRecap';
import css from './ClassRecapTableScreen.module.css';
import { recapSheets, type RecapDocumentInput } from './recapContent';
import { loadRecapEntries, nameFor, saveRecapEntries, normaliseRecapEntries, type RecapEntries } from './recapEntries';

const title = 'Tableau récapitulatif';

/** The recapitulative table of a class: filled here, printed as PDF or Word. */
export default function ClassRecapTableScreen(given: ForClass) {
  // SummaryOfClass is a component of its own because its hooks need the entry, which
  // ActiveClassPage hands over only inside this render function.
  return (
    <ActiveClassPage {...given} title={title}>
      {(entry) => <SummaryOfClass entry={entry} />}
    </ActiveClassPage>
  );
}

function SummaryOfClass({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  const classLabel = useClassLabel(activeClassOf(entry));
  const route = useRoute();
  const { clock, preferences } = app.platform;
  const classId = entry.record.classroom_id;
  const profile = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  const teacher = useTeacherOfClass(classId);
  const className = classDisplayName(entry);
  // A blank year on the class falls back to the current school year's label. The counts, the
  // summary line, the file name and the document all take this one value, so they agree.
  const schoolYear = entry.schoolYear.trim() || currentSchoolYearLabel(teacher.schoolYear, clock.today());
  const schoolName = entry.schoolName.trim() || teacher.school;

  // Read on the first render only. From then on the state leads, and the preferences receive
  // copies through change.
  const [entries, setEntries] = useState(() => loadRecapEntries(preferences, classId));
  // The second argument must be the same profile name that SignatureFields stores as insteadOf:
  // the teacher's full name for the teacher, the name in the teacher's own profile for the
  // director.
  const names = {
    teacher: nameFor(entries.teacher, teacher.fullName),
    director: nameFor(entries.director, profile.directorName, teacher.directorName),
  };
  /** An emptied field shows whom the profile names. */
  const signing = {
    teacher: names.teacher.trim() || teacher.fullName,
    director: names.director.trim() || teacher.directorName,
  };
  // Outcome of the latest save. When false, the sentence at the foot of the page gives way to an
  // error notice.
  const [kept, setKept] = useState(true);
  const [busy, setBusy] = useState(false);

  // Typing in a field renders the screen again, but none of these dependencies change, so the
  // pupils are not counted anew at each keystroke.
  const recap = useMemo(
    () =>
      recapOf(
        { level: entry.record.niveau ?? '', name: className, schoolYear, pupils: entry.record.eleves },
        clock.today(),
      ),
    [entry, className, schoolYear, clock],
  );
  const isEmpty = recap.pupils.length === 0;

  // The state is set before the save is awaited, so the field shows the text at once. The merge is
  // shallow: a caller must pass a whole list, or a whole name with its insteadOf, or the rest of
  // it is lost.
  const change = async (changes: Partial<RecapEntries>) => {
    const changed = { ...entries, ...changes };
    setEntries(changed);
    setKept(await saveRecapEntries(preferences, classId, changed));
  };
  // with() copies the list and replaces one item, so the array held in state is not mutated. It
  // throws on an index outside the list; here the index comes from mapping over that same list.
  const changeLine = (kind: 'songs' | 'poems') => (index: number, text: string) =>
    change({ [kind]: entries[kind].with(index, text) });

  // Takes the format first and returns the press handler, so both buttons share one path and
  // differ only in the builder and the file extension.
  const make = (format: 'pdf' | 'docx') => async () => {
    const builder = format === 'pdf' ? 'classRecapPdf' : 'classRecapDocx';
    const { drena, iepp, pedagogicalSector, civility, directorCivility } = teacher;
    // The signatories are left out because they are known only when makeSignedDocument calls make
    // below, where they are added.
    const input: Omit<RecapDocumentInput, 'signatories'> = {
      ...{ drena, iepp, pedagogicalSector, schoolName, schoolYear },
      teacher: { name: signing.teacher, civility },
      director: { name: signing.director, civility: directorCivility },
      songs: normaliseRecapEntries(entries.songs),
      poems: normaliseRecapEntries(entries.poems),
    };
    // The names in people come from signing, as do those in input, so a name typed on this screen
    // reaches both.
    await makeSignedDocument(app, route, {
      kind: 'tableau_recap',
      people: { ...teacher, fullName: signing.teacher, directorName: signing.director },
      builder,
      name: joinedFileName(['Tableau_recapitulatif', recap.levelLabel, schoolYear], format),
      make: (signatories) => app.documents.build(builder, { recap, input: { ...input, signatories } }),
      onBusy: setBusy,
      direction: {
        categorie: 'tableau_recap',
        titre: `${title} — ${className}`,
        schoolClass: { classId, schoolYear },
      },
    });
  };

  const missing = notCounted(recap);
  // The total is passed beside boys and girls instead of being their sum, since a pupil without a
  // sex belongs to neither list.
  const counts = headcountBySex(recap.pupils.length, recap.boys.length, recap.girls.length);

  return (
    <Page
      header={<ScreenHeader title={title} subtitle={classLabel} />}
      footer={
        <PageFoot>
          <PdfWordButtons
            pdfLabel="PDF"
            busy={busy}
            unavailable={isEmpty && "Cette classe n'a pas encore d'élèves."}
            onPdf={make('pdf')}
            onWord={make('docx')}
            testIds={['bouton_pdf', 'bouton_word']}
          />
        </PageFoot>
      }
    >
      <p className={css.summary} data-testid="rappel">
        {[recap.levelLabel, schoolYear, frenchSpaces(counts)].filter(Boolean).join(' · ')}
      </p>
      <p className="body-text">
        {2 * recapSheets(recap).length} pages A4 paysage, à imprimer puis à coller l'une sous l'autre.
      </p>
      {isEmpty && (
        <NoPupils classId={classId} message="Aucun élève dans cette classe : ajoutez ou importez des élèves d'abord." />
      )}
      {missing.length > 0 && (
        <NoticeCard tone="neutre" message={['Pas comptés dans les totaux :', ...missing].join('\n')} />
      )}
      {![teacher.drena, teacher.iepp, schoolName].every((text) => text.trim()) && (
        <TextButton
          look="outlined"
          label="Compléter mon profil"
          testId="profil"
          onTap={() => app.navigator.open(routes.profile, { at: 'school' })}
        />
      )}
      <SignatureFields profile={profile} teacher={teacher} names={names} onChange={change} />
      <RecapLines title="Chants" label="Chant" testId="chant" texts={entries.songs} onChange={changeLine('songs')} />
      <RecapLines title="Poésie" label="Poésie" testId="poesie" texts={entries.poems} onChange={changeLine('poems')} />
      {kept ? (
        <p className="body-text">Chants et poésie sont gardés pour cette classe sur le téléphone.</p>
      ) : (
        <NoticeCard
          tone="erreur"
          message="Chants et poésie n'ont pas pu être gardés sur le téléphone. Libérez de l'espace, puis corrigez une ligne."
        />
      )}
    </Page>
  );
}

interface SignatureFieldsProps {
  /**
   * Needed for its director's name alone, which is stored as the one a typed name replaces.
   */
  profile: TeacherProfile;
  /** With the director of the class's own school. */
  teacher: TeacherProfile;
  /**
   * What the fields hold, possibly empty; signing then falls back to the same names that are given
   * as hints.
   */
  names: { readonly teacher: string; readonly director: string };
  onChange: (changed: Partial<RecapEntries>) => void;
}

/**
 * Each keystroke sends the typed name together with the profile name it stands in for. The
 * director has two sources: the hint is the name for the class's own school, while insteadOf is
 * the one in the teacher's profile. The first label agrees with the civility, « chargé » or «
 * chargée ».
 */
const SignatureFields = ({ profile, teacher, names, onChange }: SignatureFieldsProps) => (
  <SectionCard title="Signatures">
    <div className={css.fields}>
      <TextField
        label={`${signatoryTitle('maitre', teacher)} chargé${isFeminineCivility(teacher.civility) ? 'e' : ''} du cours`}
        value={names.teacher}
        hint={teacher.fullName}
        onChange={(name) => onChange({ teacher: { name, insteadOf: teacher.fullName } })}
        capitals="words"
        leadsOn
      />
      <TextField
        label={`${signatoryTitle('directeur', teacher)} de l'école`}
        value={names.director}
        hint={teacher.directorName}
        onChange={(name) => onChange({ director: { name, insteadOf: profile.directorName } })}
        capitals="words"
      />
      <p className="body-text">
        {frenchSpaces('Repris de votre profil ; une modification ici ne change pas le profil.')}
      </p>
    </div>
  </SectionCard>
);

interface RecapLinesProps {
  title: string;
  /** Of each line, before its number. */
  label: string;
  /**
   * Prefix of the field ids, which count from 0 while the labels count from 1: chant_0 is « Chant
   * 1 ».
   */
  testId: string;
  texts: readonly string[];
  onChange: (index: number, text: string) => Promise<void>;
}

/**
 * The index can serve as key because lines are replaced in place and not moved, added or removed
 * here. A key made from the text would change at each keystroke and the field would lose its
 * focus.
 */
const RecapLines = ({ title, label, testId, texts, onChange }: RecapLinesProps) => (
  <SectionCard title={title}>
    <div className={css.fields}>
      {texts.map((text, index) => (
        <TextField
          key={index}
          label={`${label} ${index + 1}`}
          value={text}
          onChange={(changed) => void onChange(index, changed)}
          capitals="sentences"
          leadsOn
          testId={`${testId}_${index}`}
        />
      ))}
    </div>
  </SectionCard>
);
