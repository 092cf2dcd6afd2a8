import { FieldGroup } from '@components/FieldGroup';
import { PhoneField } from '@components/PhoneField';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { CountryRow } from './CountryRow';
import type { PhoneNumber } from './PhoneNumber';

interface PhoneNumberFormProps {
  number: PhoneNumber;
  countryLabel: string;
  placeholder: string;
  /** Opens the route "phoneAreCode"; the choice comes back by itself. */
  onCountry: () => void;
  onSubmit?: () => void;
  /** Above and below the fields. */
  title?: string;
  note?: string;
  /** Further fields. */
  children?: ReactNode;
}

/** The number of somebody who is to use a device: its country, and the digits. */
export const PhoneNumberForm = observer(function PhoneNumberForm(props: PhoneNumberFormProps) {
  const { number, countryLabel, placeholder, onCountry, onSubmit, children } = props;
  const { title, note } = props;
  return (
    <FieldGroup title={title} note={note}>
      <CountryRow label={countryLabel} country={number.country} onPress={onCountry} />
      <PhoneField
        value={number.digits}
        onChange={number.change}
        onSubmit={onSubmit}
        placeholder={placeholder}
      />
      {children}
    </FieldGroup>
  );
});
