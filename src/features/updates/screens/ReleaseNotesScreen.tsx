/*
 * Lists what the installed version brought. The version name comes from the device, the date and
 * the lines from the release notes in the core, so the page fetches nothing and needs no update
 * state.
 */
import { useApp } from '../../../app';
import { releaseNotes } from '../../../core/releaseNotes';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { AccentChip } from '../../../ui/texts/AccentChip';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './UpdateScreen.module.css';

/** « Nouveautés »: what the installed version brought. */
export default function ReleaseNotesScreen() {
  const { platform } = useApp();
  // Each line serves as its own React key, so no two lines of the notes may be equal.
  return (
    <Page header={<PageHeader title="Nouveautés" showBack />}>
      <SurfaceCard>
        <p className={css.notes}>
          <AccentChip text={`v${platform.device.version.name}`} />
          {releaseNotes.date}
        </p>
        <ul className={css.news}>
          {releaseNotes.lines.map((line) => (
            <li key={line}>{frenchSpaces(line)}</li>
          ))}
        </ul>
      </SurfaceCard>
    </Page>
  );
}
