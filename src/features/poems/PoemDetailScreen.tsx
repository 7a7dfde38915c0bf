/*
 * Shows one poem with its details, offers its text for copying, and leads on to the preparation of
 * a lesson sheet. Slot and choice come ready from the bank's screen. A choice without `texte`
 * stands in the pupils' book: the screen then names the origin instead, and has no copy button.
 * For the sheet, `lessonOf` turns the poem into a lesson reference, with its title as the lesson.
 */
import { Copy, FilePlus } from 'lucide';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { counted } from '../../core/numbers';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { LessonReference } from '../programme';
import { formatSlotWeeks, type PoemChoice, type PoemSlot } from './poemBank';
import css from './PoemDetailScreen.module.css';

interface PoemDetailProps extends ForClass {
  slot: PoemSlot;
  choice: PoemChoice;
}

/** One poem of the bank, to read and to copy. */
export default function PoemDetailScreen({ slot, choice, schoolClass }: PoemDetailProps) {
  const { navigator, platform } = useApp();
  const { clipboard } = platform;
  const { showTimedMessage } = useRoute();
  const { titre, texte } = choice;
  // Copies the text as stored, without the spacing that `frenchSpaces` applies for the screen. The
  // button exists only where `texte` is not null; otherwise the template would write the word
  // null. The clipboard answers whether it worked, and the message follows that answer.
  const copy = async () =>
    showTimedMessage((await clipboard.copy(`${titre}\n\n${texte}`)) ? 'Poème copié.' : "La copie n'a pas abouti.");
  // Empty values drop out with their labels. With a theme, weeks 3, 4 and 5, and neither subject
  // nor author, two rows remain: the theme, and the period as "Semaines 3, 4 et 5".
  const details = [
    ['Thème', slot.theme],
    ['Sujet du guide', slot.sujet],
    ['Auteur', choice.auteur],
    ['Période', formatSlotWeeks(slot)],
  ].filter(([, value]) => value);
  return (
    <Page
      header={
        <PageHeader
          showBack
          title={frenchSpaces(titre)}
          subtitle={`Poème ${slot.numero} · CM1 · ${counted(choice.nb_seances, 'séance')}`}
        />
      }
    >
      <SurfaceCard padding="18px 16px">
        {texte == null ? (
          <p className="emphasis" data-testid="poeme_du_livre">
            {frenchSpaces(`Poème du livre de l'élève (${choice.origine}). Le texte figure dans le livre.`)}
          </p>
        ) : (
          <div className={css.poem} data-testid="texte_poeme">
            {texte.split('\n\n').map((stanza) => (
              <p key={stanza}>
                {stanza.split('\n').map((line) => (
                  <span key={line} className={css.line}>
                    {frenchSpaces(line)}
                  </span>
                ))}
              </p>
            ))}
          </div>
        )}
      </SurfaceCard>
      <SurfaceCard>
        <div className={css.details}>
          {details.map(([label, value]) => (
            <p key={label} className="emphasis">
              <b>{label}</b>
              {frenchSpaces(` : ${value}`)}
            </p>
          ))}
        </div>
      </SurfaceCard>
      <BigButton
        icon={FilePlus}
        label="Préparer la fiche de ce poème"
        onTap={() =>
          navigator.open(routes.sheetPreparation, {
            schoolClass,
            lesson: lessonOf(slot, choice),
            lessonFrom: 'la Banque de poèmes',
          })
        }
        testId="preparer_fiche_poeme"
      />
      {texte != null && <BigButton secondary icon={Copy} label="Copier le poème" onTap={copy} />}
    </Page>
  );
}

/** As the programme hands on its lessons; each session has a week of its own. */
const lessonOf = ({ numero }: PoemSlot, { titre }: PoemChoice): LessonReference => ({
  level: 'CM1',
  discipline: 'POÉSIE',
  lesson: titre,
  references: [`Banque de poèmes : poème ${numero}`],
});
