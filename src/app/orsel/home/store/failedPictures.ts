import { action, observable } from 'mobx';

/** Addresses of pictures that could not be had, so that their cards show an icon. */
export const failedPictures = observable.map<string, 'lost' | 'sought'>();

/** Tries them again. Until one is there, its icon stays. */
export const retryFailedPictures = action(() => {
  for (const address of failedPictures.keys()) {
    failedPictures.set(address, 'sought');
  }
});
