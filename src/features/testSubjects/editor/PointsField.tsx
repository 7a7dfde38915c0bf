/*
 * The field for the points of any node that has them. The text is kept as typed, apart from
 * characters that cannot belong to a number, and is parsed only to decide whether to show the
 * error.
 */
import { TextField } from '../../../ui/fields/TextField';
import { parseSubjectPoints } from '../document/points';
import type { TreeNode } from '../document/subjectTree';
import { useEditing } from './editing';
import css from './SubjectEditor.module.css';

interface PointsFieldProps {
  label?: string;
  node: TreeNode & { readonly points: string };
}

/**
 * Digits, points and commas remain: "2,5 pts" becomes "2,5" and "-1" becomes "1". A text that does
 * not parse still goes into the tree, so that a number can be typed bit by bit.
 */
export function PointsField({ label = 'Points', node }: PointsFieldProps) {
  const editing = useEditing();
  return (
    <div className={css.points}>
      <TextField
        label={label}
        keyboard="decimal"
        value={node.points}
        onChange={(typed) => editing.type(node, { points: typed.replace(/[^\d.,]/g, '') })}
        error={parseSubjectPoints(node.points) === undefined ? 'Nombre' : undefined}
      />
    </div>
  );
}
