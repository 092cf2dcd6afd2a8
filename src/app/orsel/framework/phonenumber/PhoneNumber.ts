import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { validatePhoneNumber } from '@orsel/foundation/utils/StringUtils';
import { actionBound, observable, observableRef } from 'mobx';
import type { StoreCore } from '../StoreCore';
import { type Country, china, defaultCountry } from './Country';
import { countryOf } from './phoneAreData';

/**
 * Separators between digits, including the "(0)" after a country code and the invisible characters that
 * phones add when copying a number.
 */
const BETWEEN_DIGITS = /\(0\)|[\s().\-\u200B-\u2015\u202A-\u202E\u2060-\u2069]/g;

/** Preselected, because people who share a device usually live in the same country. */
export const userCountry = () =>
  countryOf(Config.getInstance().getCountryCode()) ?? defaultCountry();

/** Checks the exact format for mainland China. Numbers of other countries can have up to eleven digits. */
export const isPossiblePhoneNumber = (digits: string, callingCode: string) =>
  callingCode === china.tel ? validatePhoneNumber(digits) : /^\d{0,11}$/.test(digits);

/** A phone number field that accepts typed and pasted numbers. */
export class PhoneNumber {
  @observable accessor digits = '';
  @observableRef accessor country: Country;

  constructor(store: StoreCore, country = userCountry()) {
    this.country = country;
    store.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (chosen) => {
      this.country = chosen ?? this.country;
      // Removes the calling code of the new country from a number that was typed before.
      this.change(this.digits);
    });
  }

  /** Invalid numbers aren't truncated, because the result could be the number of another person. */
  @actionBound change(text: string): void {
    const number = text.replace(BETWEEN_DIGITS, '').replace(/^00/, '+');
    const code = `+${this.country.tel}`;
    this.digits = number.startsWith(code) ? number.slice(code.length) : number;
  }

  isValid(): boolean {
    return this.digits !== '' && isPossiblePhoneNumber(this.digits, this.country.tel);
  }
}
