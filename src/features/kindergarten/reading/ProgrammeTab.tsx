/*
 * Lays out a discipline's programme as nested sections: competences, their themes, and the lessons
 * under either. Lessons without a competence follow as cards, then the songs and the source texts.
 * The nesting isn't stored: it is rebuilt at each render by comparing the ids that themes and
 * lessons carry. A section of the school that lacks the discipline gets a note instead.
 */
import { Music } from 'lucide';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { TabProps } from '../home/tabs';
import { normaliseSourceText } from '../programme/sourceText';
import { LessonTile } from './LessonTile';
import { numberedHeading } from './programmeTexts';
import css from './reading.module.css';
import { SourceTexts } from './SourceTexts';

/** The programme of a discipline as its guide prints it. */
export function ProgrammeTab({ home, state }: TabProps) {
  const { programme, section, discipline } = state;
  const base = programme.baseOfSectionDiscipline(section, discipline);
  // Filtered by section alone, so the same songs come back under every discipline that the section
  // has.
  const songs = programme.documents.referentiel.supports?.textes_identifies?.filter((text) => text.section === section);
  // From here on `base` is known to exist, which the lists below and SourceTexts rely on.
  if (!base) return <NoteBox text={`Le programme de ${section} n'a pas cette discipline. Choisissez-en une autre.`} />;
  const lessons = base.lecons ?? [];
  // Draws whichever lessons the caller picked: those of one theme, those of a competence without a
  // theme, or those without a competence. The last are passed `true`, as no outer card surrounds
  // them.
  const tiles = (chosen: typeof lessons, asCard = false) =>
    chosen.map((lesson) => <LessonTile key={lesson.id} {...{ home, state, lesson, asCard }} />);
  // The key joins section and discipline, so a change of either makes React build the whole tree
  // anew; sections opened in one discipline don't stay open in the next.
  return (
    <div key={`${section} ${discipline}`}>
      {base.competences?.map((competence) => (
        <ExpandableSection
          asCard
          key={competence.id}
          title={numberedHeading(competence.libelle_source, 'Comp[ée]tence')}
          testId={competence.id}
        >
          <div className={css.inside}>
            {base.themes
              ?.filter((theme) => theme.competence_id === competence.id)
              .map((theme) => (
                <ExpandableSection
                  key={theme.id}
                  title={frenchSpaces(`Thème : ${numberedHeading(theme.libelle_source, 'Th[èe]me')}`)}
                  testId={theme.id}
                >
                  <div className={css.inside}>{tiles(lessons.filter((lesson) => lesson.theme_id === theme.id))}</div>
                </ExpandableSection>
              ))}
            {tiles(lessons.filter((lesson) => lesson.competence_id === competence.id && !lesson.theme_id))}
          </div>
        </ExpandableSection>
      ))}
      {tiles(
        lessons.filter((lesson) => !lesson.competence_id),
        true,
      )}
      {songs && songs.length > 0 && (
        <ExpandableSection asCard icon={Music} title="Comptines et poèmes" testId="comptines">
          <ul className={css.rows}>
            {songs.map(({ titre, texte }) => (
              <li key={titre}>
                <h4 className="title">{titre}</h4>
                <p className={css.source}>
                  {frenchSpaces(
                    texte === undefined ? 'Texte non fourni dans le programme.' : normaliseSourceText(texte),
                  )}
                </p>
              </li>
            ))}
          </ul>
        </ExpandableSection>
      )}
      <SourceTexts programme={programme} base={base} />
    </div>
  );
}
