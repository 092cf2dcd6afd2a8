import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { news } from '@simulator/cloud/news';
import { simulatedWorld } from '@simulator/testing';
import { appWide } from './AppWideController';

const simulated = simulatedWorld();
const controller = appWide();

/** Whether the user hears of the new version, each time that the app looks by itself. */
async function isShown(times: number, innerVersion: number, type: number) {
  const { world } = simulated;
  const about = { version: '8.0.0', ctime: 0, size: 1, url: '', desc: '', descV2: '' };
  news(world).upgrade = { ...about, innerVersion, type };
  const shown: boolean[] = [];
  while (shown.length < times) {
    shown.push((await unwrap(controller.checkAPPUpgrade(true))) !== undefined);
  }
  return shown;
}

test('a version that was put off comes back after five checks, one that must be taken always', async () => {
  const version = 900_000;
  globalSettingDao.setAPPUpgradeDialogCount(0, version);
  expect(await isShown(6, version, 0)).toEqual([false, false, false, false, false, true]);
  expect(await isShown(1, version + 1, 0)).toEqual([true]);
  globalSettingDao.setAPPUpgradeDialogCount(0, version);
  expect(await isShown(2, version, 1)).toEqual([true, true]);
});

test('an answer without a version locks nobody out', async () => {
  faults(simulated.world).set('CHECK_APP_UPGRADE', { code: 0, data: [] });
  expect(await unwrap(controller.checkAPPUpgrade(true))).toEqual({
    upgradeInfo: null,
    autoCheck: true,
  });
});
