/*
 * Renders the page that tells on which programmes and pupils' manuals the sheets of a class's
 * level rest. The page resolves the class from what it was given and hands only the level on to
 * Sources, which looks up the programme and the manuals for it. Without a class there is no level,
 * and a notice takes the place of the sources.
 */
import { BookOpen, Landmark } from 'lucide';
import type { ForClass } from '../../../core/activeClass';
import { isKindergartenLevel, type Level, ofLevel } from '../../../core/levels';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { LabelledSection } from '../../../ui/fields/LabelledSection';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { disciplineDisplayLabel, disciplineFilterOptions, useProgramme } from '../../programme';
import { NoActiveClass, SchoolClassChip, useSchoolClass } from '../../schools';
import { manualsOf } from '../form/manuals';
import css from './SourcesPage.module.css';

/** « Base pédagogique »: on what the sheets of a class's level are built. */
export default function SourcesPage(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  // Undefined when there is no class, so the one test of the level below also keeps the chip from
  // being rendered without a class.
  const level = schoolClass?.level;
  return (
    <Page header={<PageHeader title="Base pédagogique" subtitle="Les sources de vos fiches" showBack />}>
      {level ? (
        <>
          <SchoolClassChip schoolClass={schoolClass} />
          <Sources level={level} />
        </>
      ) : (
        <NoActiveClass />
      )}
    </Page>
  );
}

function Sources({ level }: { level: Level }) {
  // The value can be missing; then only the sentence that lists the disciplines is left out, while
  // the heading and the kindergarten line stand without it.
  const { value: programme } = useProgramme(level);
  // An empty list drops the whole card, so that no heading stands over nothing. Each text is also
  // the React key of its item and has to be unique within the level.
  const manuals = manualsOf(level);
  return (
    <>
      <p className="emphasis">
        Les fiches s'appuient sur les guides et programmes officiels, ainsi que sur les manuels retenus selon le niveau
        et la discipline.
      </p>
      <SurfaceCard>
        <LabelledSection icon={Landmark} title="Guides et programmes officiels">
          {programme && (
            <p className={css.text}>
              {frenchSpaces(
                `Programme de l'année ${ofLevel(level)} : ${disciplineFilterOptions(programme).map(disciplineDisplayLabel).join(', ')}.`,
              )}
            </p>
          )}
          {isKindergartenLevel(level) && <p className={css.text}>Programme éducatif de la maternelle.</p>}
        </LabelledSection>
      </SurfaceCard>
      {manuals.length > 0 && (
        <SurfaceCard>
          <LabelledSection icon={BookOpen} title="Manuels élèves">
            <ul className={css.manuals}>
              {manuals.map((manual) => (
                <li key={manual}>{manual}</li>
              ))}
            </ul>
          </LabelledSection>
        </SurfaceCard>
      )}
      <p className="body-text">
        {frenchSpaces('Le choix détaillé des disciplines, thèmes et leçons se fait dans « Préparer une fiche ».')}
      </p>
    </>
  );
}
