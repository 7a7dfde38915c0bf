import { Printer } from 'lucide';
import { useApp } from '../../app';
import { joinedFileName } from '../../documents/fileNames';
import { BigButton } from '../../ui/BigButton';
import { useRoute } from '../../ui/navigator';
import { showFileCreatedSheet } from './FileCreatedSheet';

interface PupilSheetButtonProps {
  /** The file that the programme of the kindergarten names; what it shows is drawn here. */
  asset: string | undefined;
  level: string;
  lesson: string;
}

/** Makes what the pupils work on beside a lesson of the kindergarten, where it has such a sheet. */
export function PupilSheetButton({ asset, level, lesson }: PupilSheetButtonProps) {
  const app = useApp();
  const { id } = useRoute();
  if (!asset) return null;
  const make = async () => {
    const sheet = asset.slice(asset.lastIndexOf('/') + 1).replace(/\.pdf$/, '');
    const bytes = await app.documents.build('pupilSheetPdf', sheet);
    const name = joinedFileName(['Feuille élève', level, lesson], 'pdf');
    if (app.navigator.isOpen(id)) await showFileCreatedSheet(app, { name, bytes }, { subFolder: 'maternelle' });
  };
  return (
    <BigButton
      secondary
      icon={Printer}
      label="Feuille de l'élève à imprimer (PDF)"
      testId="feuille_eleve_maternelle"
      onTap={make}
    />
  );
}
