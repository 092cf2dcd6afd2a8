import { nativeModule } from '../nativeModule.web';
import type { PhoneFacilities, PhoneFacilityEvents } from './facilities.types';

/** Returns a facility of the simulated phone. Its functions are called like those of a native module. */
export function simulatedFacility<Name extends keyof PhoneFacilities>(name: Name) {
  return nativeModule<PhoneFacilities[Name], PhoneFacilityEvents[Name]>(name);
}
