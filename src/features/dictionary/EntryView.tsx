/*
 * Shows the entry of one word: a heading with its nature and a button to hear it, then a section
 * for each kind of information. The entry arrives through `useEntry`, which can answer at once if
 * the part of the dictionary that holds it was read before. Waiting, failure and an unknown word
 * are settled first, so the sections can rely on an entry. Each section leaves itself out when it
 * has no content, which is why none is tested here.
 */
import { ArrowLeftRight, BookA, Equal, ListOrdered, MessageSquareQuote, Network, VenusAndMars } from 'lucide';
import type { ReactNode } from 'react';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import type { Tint } from '../../ui/tints';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import type { Icon } from '../../ui/icons/AppIcon';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { ListenButton } from '../words';
import type { Dictionary } from './dictionary';
import css from './EntryView.module.css';
import { useEntry } from './useEntry';

/** One word with all that the dictionary tells of it. */
export function EntryView({ word, dictionary }: { word: string; dictionary: Dictionary }) {
  const { loading, failure, value: entry, retry } = useEntry(dictionary, word);
  // One panel serves both cases: without a message it stands for loading, with one it tells of the
  // failure and offers another try.
  if (loading || failure)
    return (
      <LoadingOrErrorPanel
        message={failure && "Impossible de charger le dictionnaire. Réessayez, ou rechargez l'application."}
        onRetry={retry}
      />
    );
  // This must come after the check above, because the entry is also undefined while it loads or
  // after a failure. Only here does it mean that the dictionary doesn't have the word.
  if (!entry) return <p className={css.missing}>Mot introuvable dans le dictionnaire.</p>;
  // Taken from the word list and not from the entry; it is an empty string where the list has
  // none, and the line below the word is then left out.
  const nature = dictionary.natureOf(word);
  // The entry's fields are all optional. The empty lists let `map` and `join` run without a test,
  // and give an empty array or an empty string, both of which `Section` drops. `genre` needs no
  // default, since `Section` drops undefined as well.
  const { definitions = [], exemples = [], genre, synonymes = [], famille = [], contraires = [] } = entry;
  return (
    <>
      <SurfaceCard>
        <div className={css.head}>
          <AccentIconTile icon={BookA} />
          <div className={css.names}>
            <h2 className={css.word}>{word}</h2>
            {nature && <p className={css.nature}>{nature}</p>}
          </div>
          <ListenButton text={word} />
        </div>
      </SurfaceCard>
      <Section title="Définitions" tint="vert" icon={ListOrdered}>
        {definitions.map((text, index) => (
          <p key={text}>{`${index + 1}. ${text}`}</p>
        ))}
      </Section>
      <Section title="Exemples" tint="miel" icon={MessageSquareQuote}>
        {exemples.map((text) => (
          <p key={text} className={css.example}>{`•  ${text}`}</p>
        ))}
      </Section>
      <Section title="Genre" tint="bleu" icon={VenusAndMars}>
        {genre}
      </Section>
      <Section title="Synonymes" tint="lavande" icon={Equal}>
        {synonymes.join(', ')}
      </Section>
      <Section title="Mots de la même famille" tint="peche" icon={Network}>
        {famille.join(', ')}
      </Section>
      <Section title="Contraires" tint="rose" icon={ArrowLeftRight}>
        {contraires.join(', ')}
      </Section>
    </>
  );
}

/** Nothing where there is nothing to tell. */
const Section = ({ title, tint, icon, children }: { title: string; tint: Tint; icon: Icon; children: ReactNode }) =>
  !children || (Array.isArray(children) && children.length === 0) ? null : (
    <section className={css.section} style={{ '--tint': `var(--${tint})`, background: `var(--${tint}-pale)` }}>
      <h3 className={css.title}>
        <AccentIconTile icon={icon} tint={tint} size={30} />
        {title}
      </h3>
      <div className={css.text}>{children}</div>
    </section>
  );
