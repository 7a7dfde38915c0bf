/*
 * Explains on a card what an update does to the teacher's data and how it will proceed. The two
 * flags choose the wording: where packages are installed, the card speaks of Android's window and
 * of the checks made on the file; elsewhere it speaks of a reload. Whether the installation is
 * silent matters only in the first case. The card holds no state and starts nothing, so its
 * promises have to be kept in step with the update code by hand.
 */
import { Database, ShieldCheck, Smartphone } from 'lucide';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './UpdateScreen.module.css';

/**
 * Shared by both variants so that they promise the same. It must end as a full sentence, because
 * the Android variant appends another one to it.
 */
const kept =
  "Vos classes, vos élèves, vos fiches, vos journaux, les données hors connexion, l'identifiant de l'appareil et vos réglages sont conservés.";

/** What becomes of the teacher's work: nothing is lost. */
export const DataCard = ({ installsPackages, silent }: { installsPackages: boolean; silent: boolean }) => (
  <SectionCard title="Vos données">
    <div className={css.lines}>
      {installsPackages ? (
        <>
          <Line
            icon={Database}
            title="La mise à jour s'installe par-dessus l'application"
            text={`${kept} L'application n'est jamais désinstallée.`}
          />
          <Line
            icon={Smartphone}
            text={
              silent
                ? "Sur ce téléphone, Android peut installer la mise à jour sans confirmation supplémentaire. S'il en demande une, sa fenêtre s'ouvrira directement."
                : "Android vous demandera de confirmer l'installation dans sa propre fenêtre : appuyez simplement sur « Mettre à jour »."
            }
          />
          <Line
            icon={ShieldCheck}
            text="Chaque mise à jour est vérifiée avant l'installation : empreinte SHA-256 et signature du concepteur, identique à celle de l'application installée."
          />
        </>
      ) : (
        <>
          <Line icon={Database} title="Rien n'est effacé" text={kept} />
          <Line
            icon={Smartphone}
            text="La nouvelle version se télécharge à l'avance. « Mettre à jour » enregistre ce qui est en cours, puis recharge l'application en quelques secondes."
          />
        </>
      )}
    </div>
  </SectionCard>
);

/**
 * The title is optional and shown as given; only the text goes through frenchSpaces, so callers
 * pass it with plain spaces.
 */
const Line = ({ icon, title, text }: { icon: Icon; title?: string; text: string }) => (
  <div className={css.line}>
    <AppIcon icon={icon} size={22} colour="var(--accent)" />
    <p>
      {title && <strong>{title}</strong>}
      {frenchSpaces(text)}
    </p>
  </div>
);
