/*
 * Shows the skills and their contents, as a two-column table or, for model B, as a list. Both
 * forms only work out which entries to show and build keys such as `hab.2.contenu`; CellText
 * fetches the text. The index in a key is the place in the full `habiletes_contenus` list, so it
 * must survive any filtering.
 */
import { isModelB, mapsOf } from '../model/sheet';
import { skillGroups } from '../model/skills';
import { CellText } from './CellText';
import css from './SheetPage.module.css';
import { useSheetPage } from './pageContext';

/** The skills on the left, and once beside them the content that they share. */
export function SkillsTable() {
  const { sheet } = useSheetPage().draft;
  if (isModelB(sheet)) return <SkillsList />;
  // With the contents "A", "" and "B" the groups are [0, 1] and [2]: skills 0 and 1 share the
  // content cell of entry 0.
  const groups = skillGroups(sheet);
  return (
    <div className={css.table}>
      <div className={css.skills} data-heading>
        <div className={css.cell}>Habiletés</div>
        <div className={css.cell}>Contenus</div>
      </div>
      {groups.map((group) => (
        <div key={group[0]} className={css.skills}>
          <div className={css.stack}>
            {group.map((entry) => (
              <CellText key={entry} cell={`hab.${entry}.habilete`} />
            ))}
          </div>
          <CellText cell={`hab.${group[0]}.contenu`} />
        </div>
      ))}
      {groups.length === 0 && (
        <div className={css.skills}>
          <div className={css.cell} />
          <div className={css.cell} />
        </div>
      )}
    </div>
  );
}

function SkillsList() {
  const { draft } = useSheetPage();
  const said = mapsOf(draft.sheet['habiletes_contenus']).flatMap(([index]) => {
    // The generated text decides, so a cell that a correction empties keeps its place in the list.
    const cells = [`hab.${index}.habilete`, `hab.${index}.contenu`].filter((cell) => draft.initialText(cell).trim());
    return cells.length > 0 ? [{ index, cells }] : [];
  });
  return (
    <ul className={css.skillsList}>
      {said.map(({ index, cells }) => (
        <li key={index} data-pair={cells.length > 1 || undefined}>
          {cells.map((cell) => (
            <CellText key={cell} cell={cell} />
          ))}
        </li>
      ))}
    </ul>
  );
}
