/*
 * Lets the teacher tick the tools of the welcome screen in the order wanted. The sheet works on a
 * copy of the keys, and the service hears of it only through the two buttons below, each of which
 * also closes the sheet.
 */
import { useState } from 'react';
import { useApp, type App } from '../../app';
import { CheckRow } from '../../ui/choices/CheckRow';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useRoute } from '../../ui/navigator';
import { DraggableSheet } from '../../ui/DraggableSheet';
import { TextButton } from '../../ui/TextButton';
import { OneOf } from '../../ui/texts/OneOf';
import { homeToolsChoice, mostHomeTools, resolveHomeTools, type ToolChoice } from './choice';
import css from './chooser.module.css';
import { homeToolTiles } from './homeToolTiles';

export const openHomeToolsChooser = (app: App): void => void app.navigator.show(<HomeToolsChooserSheet />);

/** Nothing is kept before one of its buttons is tapped. */
function HomeToolsChooserSheet() {
  const { choice, saveHomeToolsChoice } = useApp().service(homeToolsChoice);
  const { close } = useRoute();
  // Taken once, at opening, as the measure of what is unsaved. A stored key whose tool is gone is
  // already left out, so saving drops it for good.
  const [before] = useState(() => resolveHomeTools(choice.value).map(({ key }) => key));
  const [chosen, setChosen] = useState(before);
  // Makes the handler of a button. `undefined` removes the stored choice, and the usual tools
  // return.
  const keep = (keys: ToolChoice) => () => {
    saveHomeToolsChoice(keys);
    close();
  };
  // Joined texts compare the order as well: unticking the first of three tools and ticking it
  // again puts it last, which counts as unsaved.
  return (
    <DraggableSheet title="Mes outils de l'accueil" restsAt={[0.82]} unsaved={chosen.join() !== before.join()}>
      <p className="body-text" data-testid="compteur_outils">
        Choisissez jusqu'à {mostHomeTools} outils, dans l'ordre où vous les touchez ({chosen.length}/{mostHomeTools}).
      </p>
      {homeToolTiles.map(({ key, title, icon }) => {
        // -1 where the tool is not chosen. Once eight are, only rows without a place are disabled,
        // so a chosen one can still be unticked to make room; those after it then move up by one.
        const place = chosen.indexOf(key);
        return (
          <CheckRow
            key={key}
            label={title}
            subtitle={<OneOf texts={['', `Position ${place + 1} sur l'accueil`]} shown={Number(place >= 0)} />}
            end={<AppIcon icon={icon} colour="var(--accent)" />}
            checked={place >= 0}
            disabled={place < 0 && chosen.length >= mostHomeTools}
            onChange={(on) => setChosen(on ? [...chosen, key] : chosen.filter((other) => other !== key))}
            testId={`choix_outil_${key}`}
          />
        );
      })}
      <footer className={css.actions}>
        <TextButton label="Rétablir par défaut" onTap={keep(undefined)} testId="outils_par_defaut" />
        <TextButton
          look="filled"
          label="Enregistrer"
          unavailable={chosen.length === 0 && 'Choisissez au moins un outil.'}
          onTap={keep(chosen)}
          testId="enregistrer_outils"
        />
      </footer>
    </DraggableSheet>
  );
}
