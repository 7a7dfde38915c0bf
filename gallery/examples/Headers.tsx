/*
 * Stacks page headers from the fullest form to the barest, then a screen header with a very long
 * title. They differ by the presence of a back button, subtitle, illustration and actions.
 */
import { Ellipsis } from 'lucide';
import { IconButton } from '../../src/ui/IconButton';
import { AddButton } from '../../src/ui/pages/AddButton';
import { PageHeader } from '../../src/ui/pages/PageHeader';
import { ScreenHeader } from '../../src/ui/pages/ScreenHeader';

/**
 * One element reused in three headers. React elements are immutable descriptions, so each place
 * mounts its own button.
 */
const menu = <IconButton icon={Ellipsis} label="Options" onTap={() => {}} />;

/**
 * The minimum of 0 lets the column shrink below its content's natural width; a plain 1fr could be
 * stretched by the long title.
 */
export default () => (
  <div style={{ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 12 }}>
    <PageHeader
      showBack
      title="Emploi du temps"
      subtitle="Organisez vos séances de la semaine"
      illustration="illus_emploi_du_temps.png"
      actions={menu}
    />
    <PageHeader
      title="Réglages"
      subtitle="Votre école, votre classe, votre téléphone"
      illustration="illus_reglages.png"
    />
    <PageHeader showBack title="Banque de poèmes" />
    <PageHeader
      title="Mes classes"
      actions={
        <>
          <AddButton label="Ajouter une classe" word="Ajouter" onTap={() => {}} />
          {menu}
        </>
      }
    />
    <ScreenHeader title="Élèves sans groupe d'éducation physique et sportive de la classe de CM2 A" actions={menu} />
  </div>
);
