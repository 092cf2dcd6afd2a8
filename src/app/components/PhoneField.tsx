import { FormField } from './FormField';

interface PhoneFieldProps {
  value: string;
  /** Without it the number only shows. */
  onChange?: (phone: string) => void;
  onSubmit?: () => void;
  placeholder: string;
  maxLength: number;
}

/** A phone number; the number keypad opens by itself. */
export function PhoneField({ onSubmit, ...field }: PhoneFieldProps) {
  return (
    <FormField
      {...field}
      isNext={field.onChange !== undefined}
      onSubmitEditing={onSubmit}
      inputMode="numeric"
      // Without the country's code, for which there is no room.
      autoComplete="tel-national"
    />
  );
}
