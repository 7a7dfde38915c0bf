/*
 * Shows the active class chip inside a small page and again on its own in the inactive state,
 * followed by the panel for having no active class. Tapping the first chip opens a dialog through
 * the route's navigator, and its result lands in the output element.
 */
import { useMemo, useState } from 'react';
import type { ActiveClass } from '../../src/core/activeClass';
import { mirroredPreferences } from '../../src/platform/mirroredPreferences';
import { ActiveClassChip } from '../../src/ui/classes/ActiveClassChip';
import { showActiveClass } from '../../src/ui/classes/ActiveClassDialog';
import { NoActiveClassPanel } from '../../src/ui/classes/NoActiveClassPanel';
import { HelpBubbles } from '../../src/ui/help/HelpBubbles';
import { HelpButton } from '../../src/ui/help/HelpButton';
import { useRoute } from '../../src/ui/navigator';
import { Page } from '../../src/ui/pages/Page';
import { PageHeader } from '../../src/ui/pages/PageHeader';

/**
 * The dialog receives this whole object, while the chips carry labels typed by hand, so a change
 * of name or level here does not reach "Ma classe (CE2)".
 */
const active: ActiveClass = {
  schoolId: 'SCH-1',
  classId: 'CLS-1',
  name: 'Ma classe',
  level: 'CE2',
  schoolName: 'EPP Les Rôniers 1',
  schoolYear: '2026-2027',
};

export default function Examples() {
  const { navigator } = useRoute();
  // Holds the dialog's result after String(), so a result of undefined appears as the word
  // "undefined", not as a blank.
  const [answer, setAnswer] = useState('');
  // The empty dependency list keeps one instance across renders; without it, each new answer would
  // rebuild the bubbles on fresh preferences. The callback resolves at once and ignores its
  // arguments.
  const bubbles = useMemo(() => new HelpBubbles(mirroredPreferences([], () => Promise.resolve())), []);
  return (
    <>
      <div style={{ height: 240 }}>
        <Page
          header={<PageHeader showBack title="Dictées" actions={<HelpButton bubbles={bubbles} onTap={() => {}} />} />}
        >
          <ActiveClassChip
            label="Ma classe (CE2)"
            isActive
            onTap={async () => setAnswer(String(await showActiveClass(navigator, active)))}
          />
        </Page>
      </div>
      <ActiveClassChip label="CE1 B · 2025-2026" isActive={false} onTap={() => {}} />
      <output className="body-text">{answer}</output>
      <NoActiveClassPanel onOpenClasses={() => {}} />
    </>
  );
}
