import { Phone } from '../../phone/Phone';
import { worldPart } from '../WorldPart';

declare module '../World' {
  interface World {
    readonly phone: Phone;
  }
}

export const phone = worldPart('phone', (world) => new Phone(world));
