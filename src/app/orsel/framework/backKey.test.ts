import { openStore } from '@orsel/testing/openStore';
import { fetchConnectivity } from '@platform/connectivity';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { BasePageStore } from './BasePageStore';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  pressCount = 0;

  override componentDidMount() {
    this.addBackKeyListener(() => {
      this.pressCount += 1;
      return true;
    });
  }
}

const simulated = simulatedWorld();

test('passes the back key to an open popup first, then to the focused screen, and never to covered screens', async () => {
  const store = new DoorPageStore();
  const { screen, popup, unmount } = openStore(store);
  const pressBackKey = async () => {
    simulated.world.phone.emit('BackKey', 'press');
    // The simulated phone sends its messages in order. After this response, the key has been handled.
    await fetchConnectivity();
    return [store.pressCount, popup()?.content];
  };
  screen.showTip('Look');
  expect(await pressBackKey()).toEqual([0, undefined]);
  expect(await pressBackKey()).toEqual([1, undefined]);
  runInAction(() => {
    store.isFocused = false;
  });
  expect(await pressBackKey()).toEqual([1, undefined]);
  unmount();
});
