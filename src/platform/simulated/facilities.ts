import { nativeModule } from '../nativeModule.web';
import type { PhoneFacilities, PhoneFacilityEvents } from './facilities.types';

/** A facility of the simulated phone, reached as the native modules are. */
export function simulatedFacility<Name extends keyof PhoneFacilities>(name: Name) {
  return nativeModule<PhoneFacilities[Name], PhoneFacilityEvents[Name]>(name);
}
