/*
 * Lists the help entries in the order of their array, each in a native `details` element that
 * starts folded. The browser keeps track of which ones are open, so there is no state here and
 * several can be open at once. The question serves as the React key, so no two entries may have
 * the same wording.
 */
import { ArrowLeft, ChevronDown } from 'lucide';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { helpEntries } from './entries';
import css from './HelpScreen.module.css';
import { AppIcon } from '../../ui/icons/AppIcon';

/** Light in the dark theme too. */
export default function HelpScreen() {
  const { back } = useRoute();
  return (
    <div className={css.screen} data-theme="light">
      <header className={css.bar}>
        <IconButton icon={ArrowLeft} label="Retour" onTap={back} />
        <h1>Aide</h1>
      </header>
      <main className={css.entries}>
        {helpEntries.map(({ question, answer }) => (
          <details key={question} className={css.entry}>
            <summary className="ink">
              <h2>{question}</h2>
              <AppIcon icon={ChevronDown} size={20} />
            </summary>
            <p>{answer}</p>
          </details>
        ))}
      </main>
    </div>
  );
}
