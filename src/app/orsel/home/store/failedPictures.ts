import { action, observable } from 'mobx';

/** Addresses of pictures that could not be had, so that their cards show an icon. */
export const failedPictures = observable.map<string, 'failed' | 'retrying'>();

/** Tries them again. Until one is there, its icon stays. */
export const retryFailedPictures = action(() => {
  for (const url of failedPictures.keys()) {
    failedPictures.set(url, 'retrying');
  }
});
