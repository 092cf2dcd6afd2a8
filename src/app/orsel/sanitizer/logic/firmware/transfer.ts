import { keepScreenOn } from '@orsel/appwide/keepScreenOn';
import { FileManager } from '@orsel/cloud/bridges/FileManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { formats } from '@orsel/foundation/constants/formats';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BleConstant as ble } from '../BleConstant';
import { disconnectSanitizer, scanAndConnect, toBleSanitizerModel } from '../bluetooth/bluetooth';
import { requestOverBle, retryOnTimeout } from '../bluetooth/requestOverBle';
import type { FirmwareChunk } from './chunks';
import {
  type PackageFile,
  splitFile,
  type UpgradePackage,
  type UpgradeRecord,
} from './upgradePackage';

export interface Transfer {
  readonly card: CardDeviceInfoModel;
  readonly profile: Pick<DeviceProfile, 'advInfo'> | null;
  readonly pkgDesc: UpgradePackage;
  /** `percent` is a whole number. `isRestarting` is true while the sanitizer restarts in upgrade mode. */
  onProgress(progress: { readonly percent: number; readonly isRestarting: boolean }): void;
  /** Cancels the transfer. It can be resumed later. */
  readonly signal?: AbortSignal;
}

const { FILE_TYPE } = formats.SANITIZER_UPGRADE;
const IN_UPGRADE_MODE = 1;

const RESTART_TIMEOUT_MS = 240_000;
/** The sanitizer isn't ready immediately after connecting. */
const FIRST_REQUEST_DELAY_MS = 1000;
const CHUNK_TIMEOUT_MS = 2000;
/** After the last chunk, the sanitizer verifies and installs the file. */
const LAST_CHUNK_TIMEOUT_MS = 7000;
const lastChunkTimeoutMsByFileType: Partial<Record<number, number>> = {
  [FILE_TYPE.NEW_VKM_PKG]: 20_000,
  [FILE_TYPE.ION_PKG]: 40_000,
};

/**
 * Sends new firmware to the connected sanitizer, or resumes an interrupted transfer. Always disconnects at
 * the end.
 */
export async function transferFirmware(transfer: Transfer): Promise<void> {
  const { card, pkgDesc, onProgress, signal } = transfer;
  const { filesDesc, intermediate, resume, totalSplitPkgCount: chunkCount } = pkgDesc;
  let sentChunkCount = pkgDesc.sentSplitPkgCount;
  const reportProgress = (isRestarting = false) =>
    onProgress({ percent: Math.floor((sentChunkCount / chunkCount) * 100), isRestarting });

  const send = async (file: PackageFile, record?: UpgradeRecord) => {
    const { pkgs: chunks, index: nextIndex } = await splitFile(file, record);
    for (const chunk of chunks.slice(nextIndex)) {
      const isLast = chunk === chunks.at(-1);
      await sendChunk(
        chunk,
        isLast
          ? (lastChunkTimeoutMsByFileType[file.fileType] ?? LAST_CHUNK_TIMEOUT_MS)
          : CHUNK_TIMEOUT_MS,
        signal,
      );
      sentChunkCount += 1;
      reportProgress();
    }
  };

  let allowScreenSleep: (() => void) | undefined;
  try {
    await requestUpgradeMode(signal);
    allowScreenSleep = keepScreenOn();
    if (intermediate) {
      await send(intermediate);
    }
    reportProgress(true);
    await reconnectInUpgradeMode(transfer);
    reportProgress();
    const resumeIndex = filesDesc.findIndex(({ fileName }) => fileName === resume?.fileName);
    for (const file of filesDesc.slice(Math.max(resumeIndex, 0))) {
      // `resume` only affects the file that was interrupted.
      await send(file, resume);
    }
    await new FileManager().removeFirmware();
  } finally {
    disconnectSanitizer(card.macAddr);
    allowScreenSleep?.();
  }
}

/**
 * Restarts the sanitizer in upgrade mode. With very old firmware, the sanitizer restarts only after it has
 * received the intermediate firmware.
 */
const requestUpgradeMode = (signal?: AbortSignal) =>
  requestOverBle(ble.CMD_GET_CHANGE_UPDATA_MODE, ble.CMD_SET_CHANGE_UPDATA_MODE_ACK, { signal });

/** The sanitizer accepts the files of the package only in upgrade mode. */
async function reconnectInUpgradeMode({ card, profile, signal }: Transfer): Promise<void> {
  disconnectSanitizer(card.macAddr);
  // Prevents the phone from reconnecting before the restart.
  await delay(isiOS() ? 3000 : 5000, signal);
  await scanAndConnect(toBleSanitizerModel(card.macAddr, profile), {
    timeoutMs: RESTART_TIMEOUT_MS,
    signal,
  });
  await delay(FIRST_REQUEST_DELAY_MS, signal);
  const answerCode = ble.CMD_GET_DEVICE_MODE_ACK;
  const { mode } = await requestOverBle(ble.CMD_GET_DEVICE_MODE, answerCode, { signal });
  if (mode !== IN_UPGRADE_MODE) {
    throw new Error("The sanitizer didn't restart in upgrade mode");
  }
}

const sendChunk = (
  { pageType, tag, data }: FirmwareChunk,
  chunkTimeoutMs: number,
  signal?: AbortSignal,
) =>
  retryOnTimeout(Array(1 + ble.RETRY_SEND_COUNT).fill(chunkTimeoutMs), (timeoutMs) =>
    requestOverBle(ble.CMD_GET_UPDATA_START, ble.CMD_SET_UPDATA_START_ACK, {
      payload: data,
      // Ignores late answers to earlier chunks. A refusal doesn't always identify its chunk.
      isAnswer: (answer) =>
        answer.retCode !== 0 || (answer.pageType === pageType && answer.tag === tag),
      timeoutMs,
      signal,
    }),
  );

const delay = (milliseconds: number, signal?: AbortSignal): Promise<void> =>
  new Promise((resolve, reject) => {
    const abort = () => {
      clearTimeout(timer);
      reject(new Error('Cancelled'));
    };
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', abort);
      resolve();
    }, milliseconds);
    signal?.addEventListener('abort', abort);
    if (signal?.aborted) {
      abort();
    }
  });
