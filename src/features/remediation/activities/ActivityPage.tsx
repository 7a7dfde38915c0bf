/*
 * Shows one activity in one of two ways, depending on whether the guide holds a written-out sheet
 * for it. With a sheet, the page lays it out, offers to print it and folds the texts of the guide
 * away below. Without one, it shows the provenance, then the facts and the text of each version
 * directly. `activityVersions` supplies the texts in both cases, and nothing is kept in state
 * here.
 */
import { Printer } from 'lucide';
import { useApp } from '../../../app';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ToneBadge } from '../../../ui/texts/ToneBadge';
import type { Activity } from '../guides/guide';
import type { ModuleScreenProps } from '../module/ModulePage';
import { provenanceLabel } from '../sessions/sheetTexts';
import { activitySheetOf, activityVersions } from './activitySheet';
import css from './ActivityPage.module.css';
import { ActivitySheetView } from './ActivitySheetView';
import { printActivitySheet } from './printActivitySheet';
import { VersionFacts, VersionText } from './VersionText';

/** One activity: written out for the class where it is, and as the guide tells it. */
export default function ActivityPage({ context, discipline, activity }: ModuleScreenProps & { activity: Activity }) {
  const app = useApp();
  // This one value decides both the layout and the print button, so printing is offered only where
  // there is a sheet to print.
  const sheet = activitySheetOf(context.guide, activity.id);
  const versions = activityVersions(context, discipline, activity);
  // Headings serve to tell versions apart, so a single one goes without.
  const several = versions.length > 1;
  // Used beside a sheet only. If the sheet names no version, no id can equal it and each text is
  // headed as another version.
  const headingOf = (id: string) =>
    id === sheet?.version ? "Version du guide de l'enseignant" : 'Autre version (document de formation)';
  return (
    <Page
      header={
        <ScreenHeader
          title={activity.intitule}
          actions={
            sheet && (
              <IconButton icon={Printer} label="Imprimer / PDF" onTap={() => printActivitySheet(app, context, sheet)} />
            )
          }
        />
      }
    >
      {sheet ? (
        <>
          <ActivitySheetView sheet={sheet} />
          <ExpandableSection asCard title="Voir le texte du document">
            {versions.map((version) => (
              <section key={version.id} className={css.version}>
                {several && <h3 className="title">{headingOf(version.id)}</h3>}
                <VersionText guide={context.guide} activityId={activity.id} version={version} />
              </section>
            ))}
          </ExpandableSection>
        </>
      ) : (
        <>
          <div>
            <ToneBadge tone="neutre" text={provenanceLabel(activity.provenance)} />
          </div>
          {versions.map((version) => (
            <section key={version.id} className={css.version}>
              {several && (
                <h2 className="title">Version {'document_id' in version ? version.document_id : version.id}</h2>
              )}
              <VersionFacts version={version} />
              <VersionText guide={context.guide} activityId={activity.id} version={version} />
            </section>
          ))}
        </>
      )}
    </Page>
  );
}
