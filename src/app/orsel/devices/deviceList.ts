import { D1_API } from '@orsel/cloud/api/D1_API';
import { getKeyIds } from '@orsel/cloud/keys/phoneKeyIds';
import type { StoredCard } from '@orsel/foundation/database/CardDeviceInfoHelper';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { Log_W } from '@orsel/foundation/log/Log';
import { ownSettings } from '@orsel/foundation/storage/ownSettings';
import type { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { readable } from '@orsel/foundation/utils/readable';
import { filterRemoveLock } from '@orsel/lockfamilies/localmanager/hiddenLocks';
import { deleteTempPwdHistoryWithNoExistLock } from '@orsel/lockfamilies/temppwd/history';
import { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceRow } from './DeviceRow';
import { stateOf } from './deviceState';
import { ProfileLoader } from './profiles/ProfileLoader';
import { readDeviceRow } from './readDeviceRow';

export interface DeviceList {
  readonly devices: CardDeviceInfoModel[];
}

/** More cards than any phone shows at once. */
export const WINDOWFUL = 16;

/** The cards of the last visit, without any request. */
export const keptDeviceList = async () => listOf(await DBUtils.getCardDeviceInfoHelper().getList());

/** Those of them that a start draws first. They don't wait for the database. */
export const firstKeptDevices = async () => listOf(await ownSettings().getFirstCards());

async function listOf(rows: readonly StoredCard[]): Promise<DeviceList> {
  const cards = rows.flatMap(
    (row) => readable('A kept device', () => CardDeviceInfoModel.fromStored(row)) ?? [],
  );
  await giveKeptProfiles(cards);
  return { devices: await filterRemoveLock(cards) };
}

async function giveKeptProfiles(cards: readonly CardDeviceInfoModel[]) {
  const profiles = new ProfileLoader();
  // The devices of a model have their profiles in common, so that most cards wait for nothing.
  const ofModels = new Map<string, CardDeviceInfoModel>();
  for (const card of cards) {
    const model = [card.uiProfileUrl, card.featuresProfileUrl, card.profileUTime].join(' ');
    const known = ofModels.get(model);
    card.uiProfile = known?.uiProfile ?? (await profiles.loadKept('uiProfile', card));
    card.featuresProfile =
      known?.featuresProfile ?? (await profiles.loadKept('featuresProfile', card));
    if (card.uiProfile && card.featuresProfile) {
      ofModels.set(model, card);
    }
  }
}

/** The cloud's list in its order, without what is no device; null when the answer holds none. */
export async function fetchDeviceRows(): Promise<readonly DeviceRow[] | null> {
  const { data } = await D1_API.GET_LOCK_CARD_LIST({ keyIds: await getKeyIds() });
  if (data === null || data === undefined) {
    return null;
  }
  if (!Array.isArray(data)) {
    throw new ApiException(undefined, 'The device list is no list');
  }
  return data.flatMap((row) => readable('A device of the cloud', () => readDeviceRow(row)) ?? []);
}

/** The devices as the cloud knows them, newest first. The phone keeps their cards. */
export async function cloudDeviceList(): Promise<DeviceList> {
  const { realm } = DBUtils;
  const settings = ownSettings();
  const rows = await fetchDeviceRows();
  const newestFirst = [...(rows ?? [])].sort((a, b) => (b.bindTime ?? 0) - (a.bindTime ?? 0));
  const profiles = new ProfileLoader();
  const cards = await Promise.all(newestFirst.map((row) => cardOf(row, profiles)));
  const devices = await filterRemoveLock(cards);
  // Nothing may end up with the next user.
  if (DBUtils.realm === realm) {
    const cardTable = DBUtils.getCardDeviceInfoHelper();
    settings.setFirstCards(devices.slice(0, WINDOWFUL).map((card) => cardTable.rowOf(card)));
    await keep(devices);
    if (rows) {
      await deleteTempPwdHistoryWithNoExistLock(rows);
      await forgetPromptsOfOthers(devices, settings);
    }
  }
  return { devices };
}

async function cardOf(row: DeviceRow, profiles: ProfileLoader): Promise<CardDeviceInfoModel> {
  const [uiProfile, featuresProfile] = await Promise.all([
    profiles.load('uiProfile', row),
    profiles.load('featuresProfile', row),
    // Asked for when the device is opened, which has to go without a network too.
    profiles.load('deviceProfile', row),
  ]);
  const card = new CardDeviceInfoModel({ ...row, extData: stateOf(row, featuresProfile) });
  card.uiProfile = uiProfile;
  card.featuresProfile = featuresProfile;
  return card;
}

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
  const present = (ids: readonly string[]) =>
    devices.map(({ deviceId }) => deviceId).filter((id) => ids.includes(id));
  settings.setNoShowUserNeedSetPwdPopDeviceList(
    present(await settings.getNoShowUserNeedSetPwdPopDeviceList()),
  );
  settings.setNoShowPowerSavePopDeviceList(
    present(await settings.getNoShowPowerSavePopDeviceList()),
  );
}
