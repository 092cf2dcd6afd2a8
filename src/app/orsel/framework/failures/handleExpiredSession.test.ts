import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Config } from '@orsel/foundation/session/Config';
import { openStore } from '@orsel/testing/openStore';
import { simulatedWorld } from '@simulator/testing';
import { BasePageStore } from '../BasePageStore';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';

  sendWithExpiredSession() {
    const failure = new BaseException(BaseException.ERROR_HTTP_AUTH_EXPIRE);
    return this.request(Promise.resolve({ failure }));
  }
}

const simulated = simulatedWorld();

test('opens the login screen only once per session, and passes on the reason', async () => {
  const { world } = simulated;
  const store = new DoorPageStore();
  const { navigationCalls, screen, unmount } = openStore(store);
  const config = Config.getInstance();
  const signIn = () => config.setUserInfo(world.signIn(world.account('13800000001')));

  signIn();
  // The account was signed in on another phone.
  config.setNoticeData({ type: '10', data: '{"phoneModel":"Pear 9"}' });
  await store.sendWithExpiredSession();
  await store.sendWithExpiredSession();
  screen.sessionExpireToLoginPage();
  expect(navigationCalls).toEqual([['reset', ['login', { resetData: { phoneModel: 'Pear 9' } }]]]);

  signIn();
  await store.sendWithExpiredSession();
  expect(navigationCalls).toHaveLength(2);
  unmount();
});
