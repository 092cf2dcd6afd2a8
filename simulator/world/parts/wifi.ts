import { Wifi } from '../../wifi/Wifi';
import { worldPart } from '../WorldPart';

declare module '../World' {
  interface World {
    readonly wifi: Wifi;
  }
}

export const wifi = worldPart('wifi', () => new Wifi());
