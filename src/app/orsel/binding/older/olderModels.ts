import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { tellNoProfile } from '@orsel/framework/dialogs/showMissingProfile';

/** Opens the first screen of a model's road in place of `page`. The catalogue may not know the model. */
type Road = (page: BaseComponent, deviceProfile: DeviceProfile | undefined) => void;

const byHotspot: Road = (page, deviceProfile) =>
  deviceProfile ? page.replace('lockNetConfigGuide', { deviceProfile }) : tellNoProfile(page);
const byKeypad: Road = (page, deviceProfile) =>
  page.replace('bondF8Lock', { isSelectLock: true, deviceProfile });
const byCode: Road = (page, deviceProfile) => page.replace('bondJ2Lock', { deviceProfile });
const byPhone: Road = (page, deviceProfile) => page.replace('bondGuide', { deviceProfile });

/** The models that could be added before there was a catalogue. */
export const olderModels: readonly { readonly model: string; readonly open: Road }[] = [
  { model: 'L7/L7X', open: byHotspot },
  { model: 'Z6R', open: byKeypad },
  { model: 'U3R', open: byCode },
  { model: 'P1R', open: byKeypad },
  { model: 'P9R', open: byCode },
  { model: 'J2R', open: byCode },
  { model: 'F8C', open: byKeypad },
  { model: 'F8H', open: byKeypad },
  { model: 'D9', open: byPhone },
  { model: 'B3', open: byPhone },
];
