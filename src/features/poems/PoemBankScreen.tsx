/*
 * Lists the poetry slots of the CM1 guide, one card each, with the poems to choose from. The level
 * gate stands around the list, and `PoemBank` loads the slots when it is mounted. Each card then
 * hands its slot, the tapped choice and the class on to the poem's own screen, which therefore has
 * nothing to load.
 */
import { BookOpen, ScrollText } from 'lucide';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { TapArea } from '../../ui/cards/TapArea';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { IconBadge } from '../../ui/icons/IconBadge';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { AccentChip } from '../../ui/texts/AccentChip';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { ActiveLevelGate } from '../schools';
import { formatSlotWeeks, poemBank, type PoemSlot } from './poemBank';
import css from './PoemBankScreen.module.css';

/** Three poems to choose from for each poetry lesson of the CM1 guide. */
export default function PoemBankScreen(given: ForClass) {
  return (
    <ActiveLevelGate {...given} levels={['CM1']} concerned="La banque de poèmes concerne" title="Banque de poèmes">
      <PoemBank {...given} />
    </ActiveLevelGate>
  );
}

function PoemBank({ schoolClass }: ForClass) {
  const app = useApp();
  // `value` stays undefined until the slots are there, and the panel takes their place meanwhile.
  // An empty bank is an empty list, not undefined, so it shows no card and no panel. A retry can
  // succeed because the service keeps only slots that were read.
  const slots = useLoaded(() => app.service(poemBank).loadPoemBank());
  return (
    <Page
      header={
        <div style={{ '--lines': 4 }}>
          <PageHeader
            showBack
            title="Banque de poèmes"
            subtitle="CM1 · trois poèmes au choix pour chaque créneau du guide."
            illustration="illus_journal.png"
          />
        </div>
      }
    >
      {slots.value?.map((slot) => <SlotCard key={slot.numero} {...{ slot, schoolClass }} />) ?? (
        <LoadingOrErrorPanel message={slots.failure && "Les poèmes n'ont pas pu être chargés."} onRetry={slots.retry} />
      )}
    </Page>
  );
}

/**
 * The subject heads the card and the theme follows below it. Without a subject, which the reader
 * gives as an empty text, the theme moves up into the heading and is not repeated.
 */
function SlotCard({ slot, schoolClass }: ForClass & { slot: PoemSlot }) {
  const { navigator } = useApp();
  return (
    <SurfaceCard padding="14px 0 6px" testId={`creneau_poesie_${slot.numero}`}>
      <section>
        <div className={css.head}>
          <AccentChip text={`Poème ${slot.numero} · ${formatSlotWeeks(slot)}`} />
          <h2 className="title">{frenchSpaces(slot.sujet || slot.theme)}</h2>
          {slot.sujet && <p className="body-text">{frenchSpaces(slot.theme)}</p>}
        </div>
        {slot.choix.map((choice) => {
          // Compared by `position_id`, not by place in the list: the default poem keeps its rank
          // and only gets the warm badge and the added words.
          const first = choice.position_id === slot.par_defaut;
          return (
            <TapArea
              key={choice.position_id}
              testId={`poeme_${choice.position_id}`}
              onTap={() => navigator.open(routes.poem, { slot, choice, schoolClass })}
            >
              <span className={css.row}>
                <IconBadge icon={choice.texte == null ? BookOpen : ScrollText} size={38} warm={first} circle />
                <span className={css.texts}>
                  <b>{frenchSpaces(choice.titre)}</b>
                  <span className="body-text">
                    {choice.origine}
                    {first && ' · proposé par défaut'}
                  </span>
                </span>
                <ChevronIcon />
              </span>
            </TapArea>
          );
        })}
      </section>
    </SurfaceCard>
  );
}
