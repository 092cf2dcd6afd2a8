import { D1_API } from '@orsel/cloud/api/D1_API';
import { getKeyIds } from '@orsel/cloud/keys/phoneKeyIds';
import type { StoredCard } from '@orsel/foundation/database/CardDeviceInfoHelper';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { Log_W } from '@orsel/foundation/log/Log';
import { logUnexpectedError } from '@orsel/foundation/log/logUnexpectedError';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { tryParse } from '@orsel/foundation/utils/tryParse';
import { deleteTempPwdHistoryWithNoExistLock } from '@orsel/lockfamilies/temppwd/history';
import { filterRemoveLock } from '@orsel/lockfamilies/tolvin/hiddenLocks';
import { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceRow } from './DeviceRow';
import { toDeviceState } from './deviceState';
import { ProfileLoader } from './profiles/ProfileLoader';
import { readDeviceRow } from './readDeviceRow';

export interface DeviceList {
  readonly devices: CardDeviceInfoModel[];
}

export type ShowDevices = (devices: readonly CardDeviceInfoModel[]) => void;

/** For a home that has nothing to show yet. */
export interface StagedDeviceList {
  /** Those at its top, which needn't wait for the profiles of all others. */
  readonly first: Promise<readonly CardDeviceInfoModel[]>;
  readonly whole: Operation<DeviceList>;
}

interface FreshDeviceList extends DeviceList {
  /** Ends when the phone knows them too. Whoever shows them doesn't wait for it. */
  readonly saved: Promise<void>;
}

/** More cards than any phone shows at once. */
export const MAX_CARDS_ON_SCREEN = 16;
/** Cards beside each other. A phone downloads their profiles all at once. */
const CARDS_PER_ROW = 2;

/** The cards of the last visit, without any request. */
export const loadCachedDeviceList = async () =>
  listOf(await DBUtils.getCardDeviceInfoHelper().getList());

/** Those of them that a start draws first. They don't wait for the database. */
export const loadFirstCachedDevices = async () =>
  listOf(await currentUserSettings().getFirstCards());

async function listOf(rows: readonly StoredCard[]): Promise<DeviceList> {
  const cards = rows.flatMap(
    (row) => tryParse('A kept device', () => CardDeviceInfoModel.fromStored(row)) ?? [],
  );
  await attachCachedProfiles(cards);
  return { devices: await filterRemoveLock(cards) };
}

async function attachCachedProfiles(cards: readonly CardDeviceInfoModel[]) {
  const profiles = new ProfileLoader();
  // The devices of a model have their profiles in common, so that most cards wait for nothing.
  const cardByModel = new Map<string, CardDeviceInfoModel>();
  for (const card of cards) {
    const model = [card.uiProfileUrl, card.featuresProfileUrl, card.profileUTime].join(' ');
    const known = cardByModel.get(model);
    card.uiProfile = known?.uiProfile ?? (await profiles.loadCached('uiProfile', card));
    card.featuresProfile =
      known?.featuresProfile ?? (await profiles.loadCached('featuresProfile', card));
    if (card.uiProfile && card.featuresProfile) {
      cardByModel.set(model, card);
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
  return data.flatMap((row) => tryParse('A device of the cloud', () => readDeviceRow(row)) ?? []);
}

/** The devices as the cloud knows them, newest first. `showFirst` gets those at the top as soon as it can. */
export async function fetchDeviceList(showFirst?: ShowDevices): Promise<FreshDeviceList> {
  const signInId = currentSignInId();
  const rows = await fetchDeviceRows();
  const newestFirst = [...(rows ?? [])].sort((a, b) => (b.bindTime ?? 0) - (a.bindTime ?? 0));
  const profiles = new ProfileLoader();
  // A phone has only a few downloads under way at a time. What the home draws comes first.
  if (showFirst) {
    const top = newestFirst.slice(0, CARDS_PER_ROW).map((row) => cardOf(row, profiles));
    Promise.all(top)
      .then(filterRemoveLock)
      .then(showFirst)
      .catch((error) => logUnexpectedError('The first devices wait for the others', error));
  }
  for (const row of newestFirst) {
    profiles.load('uiProfile', row);
  }
  const cards = await Promise.all(newestFirst.map((row) => cardOf(row, profiles)));
  const devices = await filterRemoveLock(cards);
  // Nothing may end up with the next user.
  const saving = currentSignInId() === signInId ? saveDevices(devices, rows) : Promise.resolve();
  return {
    devices,
    saved: saving.catch((error) => logUnexpectedError('The devices are not kept', error)),
  };
}

async function cardOf(row: DeviceRow, profiles: ProfileLoader): Promise<CardDeviceInfoModel> {
  const [uiProfile, featuresProfile] = await Promise.all([
    profiles.load('uiProfile', row),
    profiles.load('featuresProfile', row),
  ]);
  const card = new CardDeviceInfoModel({ ...row, extData: toDeviceState(row, featuresProfile) });
  card.uiProfile = uiProfile;
  card.featuresProfile = featuresProfile;
  return card;
}

async function saveDevices(
  devices: readonly CardDeviceInfoModel[],
  rows: readonly DeviceRow[] | null,
) {
  const settings = currentUserSettings();
  const table = DBUtils.getCardDeviceInfoHelper();
  settings.setFirstCards(devices.slice(0, MAX_CARDS_ON_SCREEN).map((card) => table.toRow(card)));
  await table.replaceAll(devices).catch((error) => Log_W('The cards could not be kept', error));
  if (rows) {
    await deleteTempPwdHistoryWithNoExistLock(rows);
    await clearPromptsOfRemovedDevices(devices, settings);
  }
  // Asked for when a device is opened, which has to go without a network too.
  const profiles = new ProfileLoader();
  await Promise.all(devices.map((card) => profiles.load('deviceProfile', card)));
}

/** The phone remembers for which devices the user has switched a prompt off. */
async function clearPromptsOfRemovedDevices(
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
