import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { news } from '@simulator/cloud/news';
import { simulatedWorld } from '@simulator/testing';
import { appWide } from './AppWideController';

const simulated = simulatedWorld();
const controller = appWide();

/** Returns for each automatic check whether the user sees the update. `type`: 0 optional, 1 mandatory. */
async function runAutoChecks(times: number, innerVersion: number, type: number) {
  const { world } = simulated;
  const otherFields = { version: '8.0.0', ctime: 0, size: 1, url: '', desc: '', descV2: '' };
  news(world).upgrade = { ...otherFields, innerVersion, type };
  const shown: boolean[] = [];
  while (shown.length < times) {
    shown.push((await unwrap(controller.checkAPPUpgrade(true))) !== undefined);
  }
  return shown;
}

test('shows a postponed update again after five checks, and a mandatory one every time', async () => {
  const version = 900_000;
  // The user has postponed this version.
  globalSettingDao.setAPPUpgradeDialogCount(0, version);
  expect(await runAutoChecks(6, version, 0)).toEqual([false, false, false, false, false, true]);
  expect(await runAutoChecks(1, version + 1, 0)).toEqual([true]);
  globalSettingDao.setAPPUpgradeDialogCount(0, version);
  expect(await runAutoChecks(2, version, 1)).toEqual([true, true]);
});

test("doesn't force an update if the response contains no version", async () => {
  faults(simulated.world).set('CHECK_APP_UPGRADE', { code: 0, data: [] });
  expect(await unwrap(controller.checkAPPUpgrade(true))).toEqual({
    upgradeInfo: null,
    autoCheck: true,
  });
});
