/*
 * Lists the dictations for the level of a class and marks the one of the week and those that the
 * teacher has changed. The outer screen settles the class and its level, and shows a notice
 * instead of the list when the level is not a primary one. The inner component loads the texts,
 * scrolls to the relevant week and opens the editor on a tap. Changed texts are known from the
 * preferences, which the editor writes to.
 */
import { PencilLine } from 'lucide';
import { useEffect, useRef, useState } from 'react';
import { useApp } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { isPrimaryLevel, type PrimaryLevel } from '../../core/levels';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { IconBadge } from '../../ui/icons/IconBadge';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { AccentChip } from '../../ui/texts/AccentChip';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useWeekToPlan } from '../calendar';
import { PrimaryClassesOnly, SchoolClassChip, useSchoolClass } from '../schools';
import css from './DictationTextsScreen.module.css';
import { loadDictationTexts, type DictationText } from './dictationTexts';
import { loadEditedDictationTexts } from './editedTexts';

/** The dictations of a class: those of its level. */
export default function DictationTextsScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  // Undefined without a class, which leads to the notice below. Where the level is primary, a
  // class is therefore present, and the assertion on `schoolClass` holds.
  const level = schoolClass?.level;
  return (
    <Page
      header={
        <PageHeader
          showBack
          title="Textes de dictée"
          subtitle="Textes proposés, à relire et à adapter."
          illustration="illus_journal.png"
        />
      }
    >
      {isPrimaryLevel(level) ? (
        <TextsOfClass schoolClass={schoolClass!} level={level} />
      ) : (
        <PrimaryClassesOnly schoolClass={schoolClass} concerned="Les textes de dictée concernent" />
      )}
    </Page>
  );
}

function TextsOfClass({ schoolClass, level }: { schoolClass: ActiveClass; level: PrimaryLevel }) {
  const app = useApp();
  const { navigator, platform } = app;
  const texts = useLoaded(() => loadDictationTexts(platform, level));
  // A snapshot taken at mounting: it does not follow the preferences by itself, so `open` has to
  // refresh it.
  const [edited, setEdited] = useState(() => loadEditedDictationTexts(platform.preferences));
  const week = useWeekToPlan();
  // The first text for the week to plan or a later one. If the week is 7 and the list has 6 and 8,
  // it is 8 that is scrolled to, though it does not get the chip of the current week. Texts
  // without a week are passed over, and with no week to plan the limit is Infinity, so none is
  // chosen.
  const ofWeek = texts.value?.find(({ semaine }) => semaine != null && semaine >= (week ?? Infinity));
  const place = useRef<HTMLLIElement>(null);
  const { value } = texts;
  // React sets the ref before effects run, so the item is already in place when the texts arrive.
  // Depending on `value` alone keeps the list from jumping when only the marks change on return
  // from the editor.
  useEffect(() => {
    if (value) place.current?.scrollIntoView({ block: 'center' }); // not returned: some browsers answer a promise
  }, [value]);
  const open = async (text: DictationText) => {
    await navigator.open(routes.dictationEditor, { text });
    // Read again once `open` resolves, so that a text saved in the editor gets its mark.
    setEdited(loadEditedDictationTexts(platform.preferences));
  };
  return (
    <>
      <SchoolClassChip schoolClass={schoolClass} />
      {texts.value ? (
        <ul className={css.texts}>
          {texts.value.map((text) => (
            <li key={text.id} className={css.text} ref={text === ofWeek ? place : undefined}>
              <TextCard
                text={text}
                current={text.semaine === week}
                edited={edited.has(text.id)}
                onTap={() => open(text)}
              />
            </li>
          ))}
        </ul>
      ) : (
        <LoadingOrErrorPanel message={texts.failure && "Les textes n'ont pas pu être chargés."} onRetry={texts.retry} />
      )}
    </>
  );
}

interface TextCardProps {
  text: DictationText;
  /** It is that of this week. */
  current: boolean;
  /**
   * The preferences hold a version of the teacher's own for this text.
   */
  edited: boolean;
  onTap: () => unknown;
}
/**
 * A text without a week is labelled as complementary. The week is compared with null, not tested
 * for truth, so a week 0 would still be shown as a number.
 */
const TextCard = ({ text, current, edited, onTap }: TextCardProps) => (
  <SurfaceCard compact padding="12px 10px 12px 12px" onTap={onTap} testId={text.id}>
    <span className={css.row}>
      <IconBadge icon={PencilLine} warm={edited} circle />
      <span className={css.lines}>
        <span className={css.chips}>
          <AccentChip text={text.semaine == null ? 'Dictée complémentaire' : `Semaine ${text.semaine}`} />
          {current && <AccentChip text="Cette semaine" strong />}
          {edited && <AccentChip text="Modifié" tint="miel" strong />}
        </span>
        <span className="title">{frenchSpaces(text.titre)}</span>
        <span className="body-text">{frenchSpaces(text.notion_orthographe)}</span>
      </span>
      <ChevronIcon />
    </span>
  </SurfaceCard>
);
