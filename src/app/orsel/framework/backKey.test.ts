import { openStore } from '@orsel/testing/openStore';
import { fetchConnectivity } from '@platform/connectivity';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { BasePageStore } from './BasePageStore';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  asked = 0;

  override componentDidMount() {
    this.addBackKeyListener(() => {
      this.asked += 1;
      return true;
    });
  }
}

const simulated = simulatedWorld();

test('the back key is for a pop-up first, then for the screen in front, and for none below', async () => {
  const store = new DoorPageStore();
  const { screen, popup, close } = openStore(store);
  const pressBackKey = async () => {
    simulated.world.phone.emit('BackKey', 'press');
    // Any answer comes after the key.
    await fetchConnectivity();
    return [store.asked, popup()?.content];
  };
  screen.showTip('Look');
  expect(await pressBackKey()).toEqual([0, undefined]);
  expect(await pressBackKey()).toEqual([1, undefined]);
  runInAction(() => {
    store.isFocused = false;
  });
  expect(await pressBackKey()).toEqual([1, undefined]);
  close();
});
