import { Pencil, Trash2 } from 'lucide';
import { AnswerButton } from '../../ui/AnswerButton';
import { Dialog } from '../../ui/Dialog';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import css from './ManageDialog.module.css';

export interface ManagedRow {
  readonly id: string;
  readonly title: string;
  readonly school?: string;
  readonly year: string;
  /** Where the rest is the same as another's. */
  readonly contents?: string;
  /** The other one is to be deleted: nobody should have to tell the two bins apart. */
  readonly isMain?: boolean;
}
export interface ManageAnswer {
  readonly id: string;
  readonly action: 'edit' | 'delete';
}

/** The schools or the classes, each to change or to put away; answers a `ManageAnswer`. */
export function ManageDialog({ title, rows }: { title: string; rows: readonly ManagedRow[] }) {
  const { close } = useRoute();
  const answer = (answered: ManageAnswer) => close(answered);
  return (
    <Dialog title={title} actions={<AnswerButton label="Fermer" />}>
      <ul className={css.rows}>
        {rows.map((row) => (
          <li key={row.id} className={css.row}>
            <div className={css.texts}>
              <p className={css.title}>{row.title}</p>
              <p className="body-text">
                {row.school}
                {row.school && row.year && ' · '}
                <span className={css.year}>{row.year}</span>
              </p>
              {row.contents && <p className="body-text">{row.contents}</p>}
            </div>
            <IconButton
              icon={Pencil}
              label="Modifier"
              about={row.title}
              onTap={() => answer({ id: row.id, action: 'edit' })}
            />
            {!row.isMain && (
              <IconButton
                danger
                icon={Trash2}
                label="Supprimer"
                about={row.title}
                onTap={() => answer({ id: row.id, action: 'delete' })}
              />
            )}
          </li>
        ))}
      </ul>
    </Dialog>
  );
}
