import { isNoPhoneNumber } from '../../core/phoneNumbers';
import { TextField, type TextFieldProps } from './TextField';

/** A telephone number, or several; digits that are none are told once the field is left. */
export const PhoneField = (props: TextFieldProps) => (
  <TextField
    {...props}
    keyboard="tel"
    doubt={isNoPhoneNumber(props.value) ? '10 chiffres attendus (ex. 07 01 02 03 04).' : undefined}
  />
);
