/*
 * Draws the selects that narrow what the tabs show, holding no state of its own. Values come from
 * the state handed in and choices go back through the methods of `home`, whose next state redraws
 * the card. All the selects are disabled while an action is under way.
 */
import { kindergartenLevels } from '../../../core/levels';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import { classChoices } from '../../schools';
import { normaliseSourceText } from '../programme/sourceText';
import { classesOf } from './KindergartenHome';
import css from './KindergartenScreen.module.css';
import type { TabProps } from './tabs';

/**
 * The level is both value and label, so `chooseSection` gets back exactly what was shown.
 */
const sections = kindergartenLevels.map((value) => ({ value, label: value }));

/** The section, class and discipline that every tab works for. */
export function HomeFilters({ home, state, withDiscipline }: TabProps & { withDiscipline: boolean }) {
  const { section, classes, current, store, busy, programme, discipline, error } = state;
  // The options and the lookup by `classroom_id` share this list, so a choice resolves to an entry
  // of the section shown. The store arrives in the same state change as the classes: only then
  // does an empty list mean "Aucune classe".
  const ofSection = classesOf(classes, section);
  return (
    <SurfaceCard>
      <div className={css.filters}>
        <Select
          label="Section"
          options={sections}
          value={section}
          onChange={(chosen) => void home.chooseSection(chosen)}
          disabled={busy}
          testId="maternelle_section"
        />
        <Select
          label="Classe"
          hint={store ? 'Aucune classe' : error ? 'Non chargée' : 'Chargement…'}
          options={classChoices(ofSection, true)}
          value={current?.record.classroom_id}
          onChange={(id) => void home.chooseClass(ofSection.find(({ record }) => record.classroom_id === id))}
          disabled={busy}
          testId="maternelle_classe"
        />
        {withDiscipline && (
          <Select
            label="Discipline"
            options={programme.basesOf(section).map((base) => ({
              value: base.discipline_code,
              label: normaliseSourceText(base.discipline),
            }))}
            value={discipline}
            onChange={home.chooseDiscipline}
            disabled={busy}
            testId="maternelle_discipline"
          />
        )}
      </div>
    </SurfaceCard>
  );
}
