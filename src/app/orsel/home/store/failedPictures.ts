import { action, observable } from 'mobx';

/** URLs of pictures that could not be loaded. The cards show an icon instead. */
export const failedPictures = observable.map<string, 'failed' | 'retrying'>();

/** Loads the failed pictures again. The icons stay visible until the pictures have loaded. */
export const retryFailedPictures = action(() => {
  for (const url of failedPictures.keys()) {
    failedPictures.set(url, 'retrying');
  }
});
