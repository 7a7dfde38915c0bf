/*
 * Shows a version of an activity in two parts: `VersionText` gives its whole text under a notice
 * for each correction applied to it, and `VersionFacts` its aims and materials. Both take a
 * version or an activity itself, and go by the members that the object has.
 */
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { applyDocumentaryCorrections } from '../guides/activities';
import type { Activity, ActivityVersion, PnapasGuide } from '../guides/guide';
import css from './ActivityPage.module.css';

type Version = ActivityVersion | Activity;

interface VersionTextProps {
  guide: PnapasGuide;
  activityId: string;
  version: Version;
}

/** The text of the guide, with what was mended in it told above. */
export function VersionText({ guide, activityId, version }: VersionTextProps) {
  const [field, written] = textOf(version);
  const { text, applied } = applyDocumentaryCorrections(guide, activityId, field, written);
  // A blank text hides the notices too.
  if (!text.trim()) return null;
  return (
    <>
      {applied.map(({ id, constat_id, texte_source, texte_corrige, justification = '' }) => (
        <NoticeCard
          key={id}
          tone="attente"
          message={`Correction documentaire (${constat_id}, à valider) : « ${texte_source} » → « ${texte_corrige} ». ${justification}`}
        />
      ))}
      <p className={css.text}>{frenchSpaces(text)}</p>
    </>
  );
}

/**
 * `texte_integral` comes first where the object has it; otherwise the steps are joined, one to a
 * line.
 */
const textOf = (version: Version): readonly [field: string, text: string] =>
  'texte_integral' in version
    ? ['texte_integral', version.texte_integral]
    : ['deroulement', version.deroulement.map(({ texte }) => texte).join('\n')];

/** What it aims at and what it needs. */
export function VersionFacts({ version }: { version: Version }) {
  const known: Partial<Record<string, unknown>> = { ...version };
  return facts.map(([member, label]) => {
    const value = known[member];
    // A list such as `ardoise`, `craie` becomes `ardoise ; craie`. Anything that is neither list
    // nor string counts as empty, and its line is left out.
    const text = (Array.isArray(value) ? value.join(' ; ') : typeof value === 'string' ? value : '').trim();
    return text && <p key={member}>{frenchSpaces(`${label} : ${text}`)}</p>;
  });
}
const facts = [
  ['objectifs', 'Objectifs'],
  ['materiels', 'Matériel'],
  ['materiel', 'Matériel'],
] as const;
