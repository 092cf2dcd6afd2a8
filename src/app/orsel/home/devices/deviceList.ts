/*
 * Builds the device cards of the home screen, either from what the phone has stored or from the
 * cloud's list. Both ways give each card its two profiles and pass the cards through
 * `filterRemoveLock`. The cloud's way also sorts them and stores the result, which the next
 * reading of the kept list starts from.
 */
import { getKeyIds } from '@orsel/cloud/account/phoneKeyIds';
import { D1_API } from '@orsel/cloud/api/D1_API';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { filterRemoveLock } from '@orsel/lockfamilies/localmanager/hiddenLocks';
import { deleteTempPwdHistoryWithNoExistLock } from '@orsel/lockfamilies/temppwd/history';
import { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceRow } from './DeviceRow';
import { stateOf } from './deviceState';
import { ProfileLoader } from './profiles/ProfileLoader';

export interface DeviceList {
  /** As the phone has kept it; else as the cloud has just told it. */
  readonly local: boolean;
  readonly devices: CardDeviceInfoModel[];
}

/** The cards of the last visit, without any request. */
export async function keptDeviceList(): Promise<DeviceList> {
  const rows = await DBUtils.getCardDeviceInfoHelper().getList();
  const profiles = new ProfileLoader();
  const cards = rows.map(async (row) => {
    const card = CardDeviceInfoModel.fromStored(row);
    card.uiProfile = await profiles.loadKept('uiProfile', card);
    card.featuresProfile = await profiles.loadKept('featuresProfile', card);
    return card;
  });
  return { local: true, devices: await filterRemoveLock(await Promise.all(cards)) };
}

/** The cloud's list as it came; null when the answer holds none. */
export async function fetchDeviceRows(): Promise<readonly DeviceRow[] | null> {
  const { data } = await D1_API.GET_LOCK_CARD_LIST({ keyIds: await getKeyIds() });
  // Null keeps an answer without a list apart from an empty list, which means that the account has
  // no devices.
  if (data === null || data === undefined) {
    return null;
  }
  if (!Array.isArray(data)) {
    throw new ApiException(undefined, 'The device list is no list');
  }
  return data;
}

/** The devices as the cloud knows them, newest first. The phone keeps their cards. */
export async function cloudDeviceList(): Promise<DeviceList> {
  // The database and the account's settings are taken before the first await. The account may
  // change during the requests, and the comparison below then notices another database.
  const { realm } = DBUtils;
  const settings = new UserSettingDao(Config.getInstance().getAccount());
  const rows = await fetchDeviceRows();
  // A row without `bindTime` counts as 0 and goes last: 100, none, 300 become 300, 100, none. The
  // copy leaves the fetched rows in their own order.
  const newestFirst = [...(rows ?? [])].sort((a, b) => (b.bindTime ?? 0) - (a.bindTime ?? 0));
  const profiles = new ProfileLoader();
  // The cards load side by side but keep the sorted order. One that rejects fails the whole list.
  const cards = await Promise.all(newestFirst.map((row) => cardOf(row, profiles)));
  const devices = await filterRemoveLock(cards);
  // Nothing may end up with the next user.
  if (DBUtils.realm === realm) {
    await keep(devices);
    // Without a list from the cloud, nobody can tell which devices are gone, so the cleanup is
    // left out. An empty list does run it.
    if (rows) {
      await deleteTempPwdHistoryWithNoExistLock(rows);
      await forgetPromptsOfOthers(devices, settings);
    }
  }
  // Also returned when nothing was stored; `CardController` withholds it once the account has been
  // left.
  return { local: false, devices };
}

/**
 * The state is computed from the features profile, so the profiles have to be there before the
 * card is made. `extData` follows the spread in order to replace the row's own.
 */
async function cardOf(row: DeviceRow, profiles: ProfileLoader): Promise<CardDeviceInfoModel> {
  const [uiProfile, featuresProfile] = await Promise.all([
    profiles.load('uiProfile', row),
    profiles.load('featuresProfile', row),
  ]);
  const card = new CardDeviceInfoModel({ ...row, extData: stateOf(row, featuresProfile) });
  card.uiProfile = uiProfile;
  card.featuresProfile = featuresProfile;
  return card;
}

/**
 * A failure is only logged, since the fresh list can be shown without being stored.
 */
async function keep(devices: readonly CardDeviceInfoModel[]) {
  try {
    await DBUtils.getCardDeviceInfoHelper().replaceAll(devices);
  } catch (failure) {
    Log_W('The cards could not be kept', failure);
  }
}

/** The phone remembers for which devices the user has switched a prompt off. */
async function forgetPromptsOfOthers(
  devices: readonly CardDeviceInfoModel[],
  settings: UserSettingDao,
) {
  // Keeps the ids that still belong to a device, in the order of the devices: stored A, B, X with
  // the devices B, A gives B, A.
  const present = (ids: readonly string[]) =>
    devices.map(({ deviceId }) => deviceId).filter((id) => ids.includes(id));
  settings.setNoShowUserNeedSetPwdPopDeviceList(
    present(await settings.getNoShowUserNeedSetPwdPopDeviceList()),
  );
  settings.setNoShowPowerSavePopDeviceList(
    present(await settings.getNoShowPowerSavePopDeviceList()),
  );
}
