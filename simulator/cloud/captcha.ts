/*
 * Runs a captcha from opening to redemption, each step usable once. An ID from `createCaptcha` is
 * traded for a pass, and the pass is then redeemed by its `lot_number`.
 */
import { randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** Result of the captcha page, with the field names of its library. */
export interface CaptchaPass {
  readonly lot_number: string;
  readonly captcha_output: string;
  readonly pass_token: string;
  readonly gen_time: string;
}

const token = () => randomBytes(16).toString('hex');

const openCaptchas = perWorld(() => new Set<string>());
const passes = perWorld(() => new Map<string, CaptchaPass>());

export function createCaptcha(world: World): string {
  const captchaId = token();
  openCaptchas(world).add(captchaId);
  return captchaId;
}

export function issueCaptchaPass(world: World, captchaId: string): CaptchaPass | undefined {
  // `delete` returns false for an ID that is unknown or already traded, so one call both checks
  // the ID and uses it up.
  if (!openCaptchas(world).delete(captchaId)) {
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

export function redeemCaptchaPass(world: World, submitted: CaptchaPass): boolean {
  const pass = passes(world).get(submitted.lot_number);
  // Deleted before the comparison, so a submission with a wrong field also uses up the pass.
  passes(world).delete(submitted.lot_number);
  return (
    pass?.captcha_output === submitted.captcha_output &&
    pass.pass_token === submitted.pass_token &&
    pass.gen_time === submitted.gen_time
  );
}
