import type { GeneralLock } from '../devices/general/GeneralLock';
import { allGeneralLocks } from '../devices/general/generalLocks';
import { lockModels } from '../sample/lockModels';
import type { World } from '../world/World';

/** Which lock of the General family is meant: there is one of each model at home. */
export const generalModel = {
  label: 'Model',
  value: 'Z3R',
  choices: Object.fromEntries(
    lockModels.flatMap((about) =>
      about.interface === 'General' ? [[about.model, about.model]] : [],
    ),
  ),
};

export const locksNamed = (world: World, model: string): readonly GeneralLock[] =>
  allGeneralLocks(world).filter(({ lock, binding }) => lock.model === model && !binding);
