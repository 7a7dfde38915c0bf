/*
 * Renders a civility choice and a name field that hold no state of their own: the parent passes
 * both values and gets changes back through the callbacks.
 */
import { Select } from '../../ui/fields/Select';
import { TextField } from '../../ui/fields/TextField';
import css from './direction.module.css';

/**
 * The empty value means no civility; for the others the label is also the value handed to
 * onCivility.
 */
const civilities = [
  { value: '', label: '—' },
  ...['M.', 'Mme', 'Mlle'].map((civility) => ({ value: civility, label: civility })),
];

interface NameFieldsProps {
  /** Of the name. */
  label: string;
  civility: string;
  onCivility: (civility: string) => void;
  name: string;
  onName: (name: string) => void;
}

/** By which civility and name someone is known to the direction. */
export const NameFields = ({ label, civility, onCivility, name, onName }: NameFieldsProps) => (
  <div className={css.who}>
    <Select label="Civilité" options={civilities} value={civility} onChange={onCivility} />
    <TextField label={label} capitals="characters" leadsOn value={name} onChange={onName} />
  </div>
);
