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
import { tryRead } from '@orsel/foundation/utils/tryRead';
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

export type DevicesCallback = (devices: readonly CardDeviceInfoModel[]) => void;

/** A device list that arrives in two steps, for a home screen that has nothing to show yet. */
export interface StagedDeviceList {
  /** The top cards of the home screen, which arrive before the others. Stays pending if the request fails. */
  readonly firstCards: Promise<readonly CardDeviceInfoModel[]>;
  readonly fullList: Operation<DeviceList>;
}

interface FreshDeviceList extends DeviceList {
  /** Resolves when the phone has stored the devices. */
  readonly saved: Promise<void>;
}

/** No phone shows more cards than this at once. */
export const MAX_CARDS_ON_SCREEN = 16;
const CARDS_PER_ROW = 2;

export const loadCachedDeviceList = async () =>
  toDeviceList(await DBUtils.getCardDeviceInfoHelper().getList());

/** Reads the cards that the home screen shows first. This doesn't wait for the database. */
export const loadFirstCachedDevices = async () =>
  toDeviceList(await currentUserSettings().getFirstCards());

async function toDeviceList(rows: readonly StoredCard[]): Promise<DeviceList> {
  const cards = rows.flatMap(
    (row) => tryRead('A stored device', () => CardDeviceInfoModel.fromStored(row)) ?? [],
  );
  await attachCachedProfiles(cards);
  // `filterRemoveLock` omits the locks that were removed on this phone, and sets default names.
  return { devices: await filterRemoveLock(cards) };
}

async function attachCachedProfiles(cards: readonly CardDeviceInfoModel[]) {
  const profiles = new ProfileLoader();
  // Devices of the same model share their profiles, so most cards don't have to load them.
  const cardByModel = new Map<string, CardDeviceInfoModel>();
  for (const card of cards) {
    const model = [card.uiProfileUrl, card.featuresProfileUrl, card.profileUTime].join(' ');
    const loadedCard = cardByModel.get(model);
    card.uiProfile = loadedCard?.uiProfile ?? (await profiles.loadCached('uiProfile', card));
    card.featuresProfile =
      loadedCard?.featuresProfile ?? (await profiles.loadCached('featuresProfile', card));
    if (card.uiProfile && card.featuresProfile) {
      cardByModel.set(model, card);
    }
  }
}

export async function fetchDeviceRows(): Promise<readonly DeviceRow[] | null> {
  const { data } = await D1_API.GET_LOCK_CARD_LIST({ keyIds: await getKeyIds() });
  if (data === null || data === undefined) {
    return null;
  }
  if (!Array.isArray(data)) {
    throw new ApiException(undefined, "The device list isn't an array");
  }
  return data.flatMap((row) => tryRead('A device from the cloud', () => readDeviceRow(row)) ?? []);
}

/** Fetches the devices, newest first. Calls `showFirst` with the top cards as soon as they are ready. */
export async function fetchDeviceList(showFirst?: DevicesCallback): Promise<FreshDeviceList> {
  const signInId = currentSignInId();
  const rows = await fetchDeviceRows();
  const newestFirst = [...(rows ?? [])].sort((a, b) => (b.bindTime ?? 0) - (a.bindTime ?? 0));
  const profiles = new ProfileLoader();
  // Phones limit parallel downloads, so the order matters: first the top cards, then all UI profiles, then
  // the rest.
  if (showFirst) {
    const topCards = newestFirst.slice(0, CARDS_PER_ROW).map((row) => createCard(row, profiles));
    Promise.all(topCards)
      .then(filterRemoveLock)
      .then(showFirst)
      .catch((error) => logUnexpectedError('The first devices could not be shown early', error));
  }
  for (const row of newestFirst) {
    profiles.load('uiProfile', row);
  }
  const cards = await Promise.all(newestFirst.map((row) => createCard(row, profiles)));
  const devices = await filterRemoveLock(cards);
  // After a sign-out, the data must not be stored for the next user.
  const saving = currentSignInId() === signInId ? saveDevices(devices, rows) : Promise.resolve();
  return {
    devices,
    saved: saving.catch((error) => logUnexpectedError('The devices could not be stored', error)),
  };
}

async function createCard(row: DeviceRow, profiles: ProfileLoader): Promise<CardDeviceInfoModel> {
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
  await table.replaceAll(devices).catch((error) => Log_W('The cards could not be stored', error));
  // If `rows` is null, the response had no data. The devices may still exist, so their passwords are kept.
  if (rows) {
    await deleteTempPwdHistoryWithNoExistLock(rows);
    await clearPromptsOfRemovedDevices(devices, settings);
  }
  // Without its device profile, a device can't be opened offline.
  const profiles = new ProfileLoader();
  await Promise.all(devices.map((card) => profiles.load('deviceProfile', card)));
}

/** Users can switch off some prompts for a device. Deletes these choices for devices that no longer exist. */
async function clearPromptsOfRemovedDevices(
  devices: readonly CardDeviceInfoModel[],
  settings: UserSettingDao,
) {
  const keepExisting = (ids: readonly string[]) =>
    devices.map(({ deviceId }) => deviceId).filter((id) => ids.includes(id));
  settings.setNoShowUserNeedSetPwdPopDeviceList(
    keepExisting(await settings.getNoShowUserNeedSetPwdPopDeviceList()),
  );
  settings.setNoShowPowerSavePopDeviceList(
    keepExisting(await settings.getNoShowPowerSavePopDeviceList()),
  );
}
