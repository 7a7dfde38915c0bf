/*
 * Draws a large button of fixed text that leads to the preparation screen. Unlike the buttons of a
 * lesson, it passes no class, lesson or begun choices with the route, so nothing is filled in from
 * here.
 */
import { ArrowRight, FilePenLine } from 'lucide';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { AppIcon } from '../../../ui/icons/AppIcon';
import css from './PrepareSheetCard.module.css';

/** Invites the teacher to prepare the next lesson sheet. */
export function PrepareSheetCard() {
  const { navigator } = useApp();
  return (
    <button type="button" className={css.card} onClick={() => void navigator.open(routes.sheetPreparation)}>
      <span className={css.icon}>
        <AppIcon icon={FilePenLine} size={42} />
      </span>
      <span className={css.texts}>
        <strong>Préparer une fiche</strong>
        <span>Créez votre prochaine séance en quelques minutes.</span>
      </span>
      <span className={css.arrow}>
        <AppIcon icon={ArrowRight} size={24} />
      </span>
    </button>
  );
}
