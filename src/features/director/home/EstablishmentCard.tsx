/*
 * Heads the director's space with the school's name, a line on who directs it, and the ways to the
 * attachment code and to the director's own class. Corrections to the name are offered only on a
 * fresh state, while the two buttons stay in place on an offline copy as well. After a change the
 * card does not alter anything itself: it calls `onChanged` and is drawn again from the new
 * direction.
 */
import { KeyRound, Pencil, Presentation } from 'lucide';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { IconButton } from '../../../ui/IconButton';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { correctName, directorStatus, type Direction } from '../../direction';
import { showEstablishmentCode } from './EstablishmentCodeDialog';
import css from './home.module.css';

interface EstablishmentCardProps {
  direction: Direction;
  fromOfflineCopy: boolean;
  onChanged: () => Promise<void>;
}

/** Which school it is, who directs it, and how teachers attach their classes. */
export function EstablishmentCard({ direction, fromOfflineCopy, onChanged }: EstablishmentCardProps) {
  const app = useApp();
  const { etablissement = {} } = direction;
  // The dialog gets the present name and civility and the API call that saves them. The state is
  // loaded again only on a truthy answer, so closing the dialog without saving costs no request.
  const correctOwnName = async () => {
    const { nom: name, civilite: civility } = direction.role ?? {};
    const question = {
      title: 'Mon nom de direction',
      text: "Il figure sur les documents de l'école et sur vos visas à venir.",
      ...{ name, civility, save: app.service(directorStatus).api.correctRole },
    };
    if (await correctName(app.navigator, question)) void onChanged();
  };
  // Reloads whatever was done on the other screen, since `open` is not asked for a result here.
  const openMyClass = async () => {
    await app.navigator.open(routes.attachments);
    void onChanged();
  };
  return (
    <SurfaceCard>
      <header className={css.head}>
        <div className="text-column">
          <h2 className={css.school}>{etablissement.nom}</h2>
          <p className="body-text">{frenchSpaces(establishmentLine(direction))}</p>
        </div>
        {!fromOfflineCopy && <IconButton icon={Pencil} size={20} label="Corriger mon nom" onTap={correctOwnName} />}
      </header>
      {/* Also on a copy: the phone holds the code, and the tabs below never move under the finger. */}
      <div className={css.buttons}>
        <TextButton
          look="outlined"
          icon={KeyRound}
          label="Code pour les enseignants"
          onTap={() => showEstablishmentCode(app, direction)}
        />
        <TextButton look="outlined" icon={Presentation} label="Ma classe" onTap={openMyClass} />
      </div>
    </SurfaceCard>
  );
}

/**
 * Role "Directrice", name "KONE" and year "2024-2025" give "Directrice : KONE · Année 2024‑2025",
 * with a non-breaking hyphen so that the year is not split at a line's end. Without a title the
 * line starts with "Direction".
 */
export function establishmentLine({ role, etablissement: { annee_scolaire, code_officiel } = {} }: Direction): string {
  const parts = [
    `${role?.titre ?? 'Direction'} : ${role?.nom ?? ''}`,
    `Année ${(annee_scolaire ?? '').replace('-', '\u2011')}`,
  ];
  // The official code is added only where there is one, so no bare "Code" is left at the end.
  return [...parts, ...(code_officiel ? [`Code ${code_officiel}`] : [])].join(' · ');
}
