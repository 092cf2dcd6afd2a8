import { formats } from '@orsel/foundation/constants/formats';
import type { BleConstant as ble } from '../BleConstant';
import type { SanitizerSuccessData } from '../SanitizerMessage';
import { downloadArchive, readFile, unpack } from './archive';
import { countChunks, getChunkSize, nextChunkIndex, splitIntoChunks } from './chunks';
import type { FirmwareUpdate } from './findUpdates';
import { type ListedFile, readDescription } from './readDescription';

const { DESC_FILE_NAME, UPGRADE_OTA_UNZIP_PATH, UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH } =
  formats.FILE_PATH.SANITIZER;
const { PKG_TYPE, FILE_TYPE } = formats.SANITIZER_UPGRADE;

/** The sanitizer's answer about an interrupted transfer. `status` is 0 if there is none. */
export type UpgradeRecord = SanitizerSuccessData<
  typeof ble.CMD_GET_UPGRADE_RECORD_ACK
>['upgradeRecord'];

/** A file to send to the sanitizer. */
export interface PackageFile extends ListedFile {
  readonly filePath: string;
  /** Index in the package. The description file has 0. */
  readonly fileIndex: number;
  /** The number of chunks. */
  readonly pkgCount: number;
}

/** An unpacked firmware package that is ready to send. */
export interface PackageDescription {
  /**
   * If this isn't `NORMAL`, the package contains an inner package, and `filesDesc` lists the files of the
   * inner one.
   */
  readonly pkgType: number;
  /** In the order of sending. The description file comes first. */
  readonly filesDesc: readonly PackageFile[];
  /** Firmware that an old sanitizer has to install before the new one. Undefined for other sanitizers. */
  readonly intermediate?: PackageFile;
  /** Set if the transfer of this package was interrupted. */
  readonly resume?: UpgradeRecord;
  /** The number of chunks in total, and of those that the sanitizer already has. */
  readonly totalSplitPkgCount: number;
  readonly sentSplitPkgCount: number;
}

/**
 * Downloads new firmware, unless the phone has it already, and unpacks it. `record` is null if the sanitizer
 * has answered that it needs the intermediate firmware first.
 */
export async function preparePackage(
  { resultData, firVersion }: FirmwareUpdate,
  record: UpgradeRecord | null,
): Promise<PackageDescription> {
  const chunkSize = await getChunkSize();
  await unpack(await downloadArchive(resultData), UPGRADE_OTA_UNZIP_PATH);
  const outer = await listFiles(UPGRADE_OTA_UNZIP_PATH, chunkSize);
  const isNormal = outer.pkgType === PKG_TYPE.NORMAL;
  const filesDesc = isNormal ? outer.files : await unpackInnerPackage(outer.files, chunkSize);
  const intermediate = record ? undefined : outer.files.find(isIntermediate);
  if (!record && (isNormal || !intermediate)) {
    throw new Error('The required intermediate firmware package is missing');
  }
  // Status 1: a transfer was interrupted.
  const resume = record?.status === 1 && record.pkgVersion === firVersion ? record : undefined;
  return {
    pkgType: outer.pkgType,
    filesDesc,
    intermediate,
    resume,
    totalSplitPkgCount: countChunksIn(intermediate ? [intermediate, ...filesDesc] : filesDesc),
    sentSplitPkgCount: resume ? countSentChunks(filesDesc, resume, chunkSize) : 0,
  };
}

/**
 * Identifies the intermediate firmware in an outer package. The other files there are the description and the
 * inner package.
 */
const isIntermediate = ({ fileType }: PackageFile) =>
  fileType !== FILE_TYPE.OTA_DESC_FILE && fileType !== FILE_TYPE.ZIP_PKG;

async function unpackInnerPackage(outer: readonly PackageFile[], chunkSize: number) {
  const innerPackage = outer.find(({ fileType }) => fileType === FILE_TYPE.ZIP_PKG);
  if (!innerPackage) {
    throw new Error('The package should contain another package');
  }
  await unpack(innerPackage.filePath, UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH);
  return (await listFiles(UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH, chunkSize)).files;
}

async function listFiles(folder: string, chunkSize: number) {
  const bytes = await readFile(`${folder}${DESC_FILE_NAME}`);
  const { pkgType, listedFiles } = readDescription(bytes);
  const description = {
    fileType: FILE_TYPE.OTA_DESC_FILE,
    fileSize: bytes.length,
    fileName: DESC_FILE_NAME,
  };
  const files = [description, ...listedFiles].map(
    (file, fileIndex): PackageFile => ({
      ...file,
      fileIndex,
      filePath: `${folder}${file.fileName}`,
      pkgCount: countChunks(file.fileSize, chunkSize),
    }),
  );
  return { pkgType, files };
}

const countChunksIn = (files: readonly PackageFile[]) =>
  files.reduce((count, { pkgCount }) => count + pkgCount, 0);

function countSentChunks(
  files: readonly PackageFile[],
  { fileName, offset }: UpgradeRecord,
  chunkSize: number,
): number {
  const index = files.findIndex((file) => file.fileName === fileName);
  const startedFile = files[index];
  return startedFile
    ? countChunksIn(files.slice(0, index)) + nextChunkIndex(offset, startedFile.fileSize, chunkSize)
    : 0;
}

/**
 * Splits a file into chunks. `record` is the interrupted transfer to resume, or null to start a new one.
 * `index` is the chunk to start with. It is above 0 if the sanitizer already has a part of this file.
 */
export async function splitFile(
  { filePath, fileIndex, fileName, fileType }: PackageFile,
  record: UpgradeRecord | null,
) {
  const chunkSize = await getChunkSize();
  const bytes = await readFile(filePath);
  const isStarted = record?.fileName === fileName;
  return {
    pkgs: splitIntoChunks(bytes, fileIndex, chunkSize),
    index: isStarted ? nextChunkIndex(record.offset, bytes.length, chunkSize) : 0,
    fileName,
    fileType,
  };
}
