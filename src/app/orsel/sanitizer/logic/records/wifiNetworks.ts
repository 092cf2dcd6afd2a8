import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import type { DataReader } from '../protocol/DataReader';

/** A Wi-Fi network that the accessory has found. */
export interface AvailableNetwork {
  /** The SSID. */
  readonly hotSpotName: string;
  /** Signal strength in dBm. */
  readonly rssi: number;
  /** The type of encryption. 0 for an open network. */
  readonly authMode: number;
}

/** A Wi-Fi network that the accessory uses or should join. */
export interface NetworkCredentials {
  /** The SSID. */
  readonly hotSpotName: string;
  readonly hotSpotPwd: string;
  readonly authMode: number;
}

export interface NetworkListPage {
  readonly dataType: number;
  /** The number of pages, and the index of this page. */
  readonly total: number;
  readonly index: number;
  readonly wifiList: readonly AvailableNetwork[];
}

const NAME_LENGTH = 32;
const PASSWORD_LENGTH = 64;
const AVAILABLE_NETWORK_LENGTH = NAME_LENGTH + 2;
/** The `dataType` of answers that contain networks. */
const NETWORK_LIST = 1;

export function readNetworkListPage(data: DataReader): NetworkListPage {
  const dataType = data.u8();
  return dataType === NETWORK_LIST
    ? {
        dataType,
        total: data.u8(),
        index: data.u8(),
        wifiList: data.records(AVAILABLE_NETWORK_LENGTH, readAvailableNetwork),
      }
    : { dataType, total: 0, index: 0, wifiList: [] };
}

const readAvailableNetwork = (data: DataReader): AvailableNetwork => ({
  hotSpotName: data.text(NAME_LENGTH),
  // The sanitizer sends the number without its sign. `0 -` avoids -0.
  rssi: 0 - data.u8(),
  authMode: data.u8(),
});

export const readNetworkCredentials = (data: DataReader): NetworkCredentials => ({
  hotSpotName: data.text(NAME_LENGTH),
  hotSpotPwd: data.text(PASSWORD_LENGTH),
  authMode: data.u8(),
});

/** Texts that are too long are truncated, possibly in the middle of a character. */
export const encodeNetworkCredentials = (
  name: string,
  password: string,
  authMode: number,
): number[] => [
  ...hexUtils.utf8StringToBytesByLength(name, NAME_LENGTH),
  ...hexUtils.utf8StringToBytesByLength(password, PASSWORD_LENGTH),
  authMode,
];
