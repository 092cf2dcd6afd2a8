/*
 * Signs a simulated user in, calls D1_API and OrselAPI with that one session, then checks that
 * signing out through OrselAPI makes D1_API refuse it too.
 */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { Config } from '@orsel/foundation/session/Config';
import { simulatedWorld } from '@simulator/testing';
import { D1_API } from './D1_API';
import { OrselAPI } from './OrselAPI';

const simulated = simulatedWorld();

test('both back ends accept the session until the user signs out', async () => {
  const { world } = simulated;
  const user = world.signIn(world.account('13800000001'));
  // The calls below take no session argument, so the user must be stored first.
  Config.getInstance().setUserInfo(user);

  // The account has no devices. The back end sends an empty list as null.
  expect((await D1_API.GET_LOCK_CARD_LIST({ keyIds: '' })).data).toBeNull();
  expect((await OrselAPI.GET_LOGIN_CODE({ keyLabel: user.keyLabel ?? '' })).data).toMatch(/./);
  expect((await OrselAPI.LOGOUT()).resultCode).toBe(0);

  // Turns the rejection into a value. If the call succeeded, its response would fail the
  // ApiException check.
  const refusal = await D1_API.GET_LOCK_CARD_LIST({ keyIds: '' }).catch((error) => error);
  expect(refusal).toBeInstanceOf(ApiException);
  expect(refusal.code).toBe(errorCodes.ERROR_HTTP_AUTH_EXPIRE);
});
