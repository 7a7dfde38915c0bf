/*
 * Shows a fixed sample of a title and a line of text with an icon. It reads no setting itself, so
 * a change of font, size or theme reaches it through the styles alone.
 */
import { NotebookPen } from 'lucide';
import { AppIcon } from '../../ui/icons/AppIcon';
import { Card } from './Card';
import css from './Preview.module.css';

export const Preview = () => (
  <Card>
    <p className={css.caption}>APERÇU</p>
    <div className={css.example}>
      <AppIcon icon={NotebookPen} size={52} />
      <div>
        <p className={css.title}>Préparer une fiche</p>
        <p className={css.text}>Planifier • Enseigner • Réussir</p>
      </div>
    </div>
  </Card>
);
