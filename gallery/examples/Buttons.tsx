/*
 * Lays out the button components in their variants: full and natural width, long label, reduced
 * height, each text look, busy and idle export, and two progress rings. Nothing here keeps state,
 * so busy flags are fixed props and taps change nothing.
 */
import { ArrowLeft, ChartColumn, Pencil, Trash } from 'lucide';
import { BigButton } from '../../src/ui/BigButton';
import { IconButton } from '../../src/ui/IconButton';
import { ProgressRing } from '../../src/ui/ProgressRing';
import { TextButton } from '../../src/ui/TextButton';
import { WordExportButton } from '../../src/ui/WordExportButton';
import { Row } from '../Row';

/**
 * Shared handler for buttons that should look usable. Leaving onTap out is a different case from
 * passing this one: "Aucun élève à noter", the two "Inactif" buttons and the second icon button
 * have no handler at all.
 */
const nothing = () => {};

/**
 * Row groups the buttons meant to sit next to each other; the first three are placed directly in
 * the fragment, outside any Row.
 */
export default function Buttons() {
  return (
    <>
      <BigButton icon={Pencil} label="Préparer une fiche" onTap={nothing} />
      <BigButton
        secondary
        icon={ChartColumn}
        label="Voir les résultats de toute la classe au premier trimestre"
        onTap={nothing}
      />
      <BigButton icon={Pencil} label="Aucun élève à noter" />
      <Row>
        <BigButton icon={Pencil} label="Modifier" onTap={nothing} minHeight={44} />
        <BigButton secondary icon={Trash} label="Retirer" onTap={nothing} minHeight={44} />
      </Row>
      <Row>
        <BigButton natural icon={Pencil} label="À sa largeur" onTap={nothing} />
      </Row>
      <Row>
        <TextButton label="Annuler" onTap={nothing} />
        <TextButton look="filled" label="Valider" onTap={nothing} />
        <TextButton look="outlined" icon={Pencil} label="Modifier" onTap={nothing} />
        <TextButton look="danger" label="Supprimer" onTap={nothing} />
        <TextButton label="Inactif" />
        <TextButton look="filled" label="Inactif" />
      </Row>
      <Row>
        <IconButton icon={ArrowLeft} label="Retour" onTap={nothing} />
        <IconButton icon={Trash} label="Supprimer" />
        <WordExportButton busy={false} onTap={nothing} />
        <WordExportButton busy onTap={nothing} />
        <ProgressRing />
        <ProgressRing size={14} stroke={2} />
      </Row>
    </>
  );
}
