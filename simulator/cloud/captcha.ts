import { randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** What the captcha page gives the app, under the names of the page's own library. */
export interface CaptchaPass {
  readonly lot_number: string;
  readonly captcha_output: string;
  readonly pass_token: string;
  readonly gen_time: string;
}

const token = () => randomBytes(16).toString('hex');

const offered = perWorld(() => new Set<string>());
/** By lot number; each lets one code through. */
const passes = perWorld(() => new Map<string, CaptchaPass>());

export function createCaptcha(world: World): string {
  const captchaId = token();
  offered(world).add(captchaId);
  return captchaId;
}

/** For the page, once the person has passed; nothing for an id that was never offered. */
export function issueCaptchaPass(world: World, captchaId: string): CaptchaPass | undefined {
  if (!offered(world).delete(captchaId)) {
    return undefined;
  }
  const pass = {
    lot_number: token(),
    captcha_output: token(),
    pass_token: token(),
    gen_time: String(Math.floor(world.clock.now() / 1000)),
  };
  passes(world).set(pass.lot_number, pass);
  return pass;
}

export function redeemCaptchaPass(world: World, given: CaptchaPass): boolean {
  const pass = passes(world).get(given.lot_number);
  passes(world).delete(given.lot_number);
  return (
    pass?.captcha_output === given.captcha_output &&
    pass.pass_token === given.pass_token &&
    pass.gen_time === given.gen_time
  );
}
