/*
 * Shows the raw material behind a discipline: its progression tables, row by row, and the guide's
 * example sheets, page by page. The tables come with the `base` that the caller found, while the
 * examples are searched for in the whole programme. Texts pass through the shared clean-up before
 * French spacing is applied.
 */
import { ScrollText } from 'lucide';
import { isJsonMap, listIn, textOf } from '../../../data/json';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { KindergartenReferential, ProgrammeBase } from '../programme/programme';
import { normaliseSourceText } from '../programme/sourceText';
import { documentReferences, progressionLine } from './programmeTexts';
import css from './reading.module.css';

/** The progression tables and example sheets of the guide, as they are printed. */
export function SourceTexts({ programme, base }: { programme: KindergartenReferential; base: ProgrammeBase }) {
  const { inventaire, modeles } = programme.documents.referentiel;
  // An example must match both section and discipline code. Its fields are read by key as loose
  // JSON, hence the checks before its type and pages are used.
  const examples = modeles?.modeles?.filter(
    (model) => model['section_du_volume'] === base.section && model['discipline'] === base.discipline_code,
  );
  // Indexes serve as keys because these lists are shown in their stored order. Page entries that
  // aren't JSON maps are skipped, and line breaks inside a page's text are kept.
  return (
    <ExpandableSection asCard icon={ScrollText} title="Textes des documents du programme" testId="textes_programme">
      {base.progressions?.map(({ references, tableau_source }, index) => (
        <section key={index} className={css.rows}>
          <h4 className="title">
            {frenchSpaces(`Progression · ${documentReferences(inventaire?.documents ?? [], references)}`)}
          </h4>
          {tableau_source?.map((row, line) => (
            <p key={line} className={css.source}>
              {frenchSpaces(progressionLine(row))}
            </p>
          ))}
        </section>
      ))}
      {examples?.map((model, index) => (
        <ExpandableSection key={index} title={`Exemple de fiche du guide · ${textOf(model['type']) ?? ''}`}>
          <div className={css.rows}>
            {listIn(model['pages_extraites'])
              .filter(isJsonMap)
              .map((page, place) => (
                <p key={place} className={css.source}>
                  {frenchSpaces(normaliseSourceText(page['texte']))}
                </p>
              ))}
          </div>
        </ExpandableSection>
      ))}
    </ExpandableSection>
  );
}
