import { observable } from 'mobx';

/**
 * Addresses of pictures that could not be had, so that their cards show an icon. The next list of
 * devices has them tried again.
 */
export const lostPictures = observable.set<string>();
