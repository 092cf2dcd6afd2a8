import { action, observable } from 'mobx';

/** Addresses of pictures that could not be had, so that their cards show an icon. */
export const lostPictures = observable.map<string, 'lost' | 'sought'>();

/** Tries them again. Until one is there, its icon stays. */
export const seekLostPictures = action(() => {
  for (const address of lostPictures.keys()) {
    lostPictures.set(address, 'sought');
  }
});
