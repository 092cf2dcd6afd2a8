import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { validatePhoneNumber } from '@orsel/foundation/utils/StringUtils';
import { actionBound, observable, observableRef } from 'mobx';
import type { StoreCore } from '../StoreCore';
import { type Country, china, defaultCountry } from './Country';
import { countryOf } from './phoneAreData';

/**
 * What people put between the digits, among it a "(0)" that is left out after the country's code, and the
 * invisible marks that phones put around a copied number.
 */
const BETWEEN_DIGITS = /\(0\)|[\s().\-\u200B-\u2015\u202A-\u202E\u2060-\u2069]/g;

/** Most of those whom a user invites live where they do. */
export const userCountry = () =>
  countryOf(Config.getInstance().getCountryCode()) ?? defaultCountry();

/** Whether somebody may have this number. Only those of mainland China are known well. */
export const isPossiblePhoneNumber = (digits: string, tel: string) =>
  tel === china.tel ? validatePhoneNumber(digits) : /^\d{0,11}$/.test(digits);

/** A phone number as it is typed or pasted; the country comes from its own screen. */
export class PhoneNumber {
  @observable accessor digits = '';
  @observableRef accessor country: Country;

  constructor(store: StoreCore, country = userCountry()) {
    this.country = country;
    store.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (chosen) => {
      this.country = chosen ?? this.country;
      this.change(this.digits);
    });
  }

  /** What is no such number stays whole: cut to one, it would be somebody else's. */
  @actionBound change(text: string): void {
    const number = text.replace(BETWEEN_DIGITS, '').replace(/^00/, '+');
    const code = `+${this.country.tel}`;
    this.digits = number.startsWith(code) ? number.slice(code.length) : number;
  }

  isValid(): boolean {
    return this.digits !== '' && isPossiblePhoneNumber(this.digits, this.country.tel);
  }
}
