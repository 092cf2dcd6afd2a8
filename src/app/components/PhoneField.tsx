import { FormField } from './FormField';

interface PhoneFieldProps {
  value: string;
  /** Without it the number only shows. */
  onChange?: (phone: string) => void;
  onSubmit?: () => void;
  placeholder: string;
}

/**
 * A phone number; the number keypad opens by itself. It takes any length: a pasted number may hold blanks and the
 * country's code, and a phone would cut off its end.
 */
export function PhoneField({ onSubmit, ...field }: PhoneFieldProps) {
  return (
    <FormField
      {...field}
      autoFocus={field.onChange !== undefined}
      onSubmitEditing={onSubmit}
      inputMode="numeric"
      // The country has a field of its own.
      autoComplete="tel-national"
    />
  );
}
