import { phoneNumberProblem } from '../../core/phoneNumbers';
import { TextField, type TextFieldProps } from './TextField';

/** A telephone number, or several; digits that are none are told once the field is left. */
export const PhoneField = (props: TextFieldProps) => (
  <TextField {...props} keyboard="tel" doubt={phoneNumberProblem(props.value)} />
);
