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

/** What the sanitizer remembers of a transfer that broke off. */
export type UpgradeRecord = SanitizerSuccessData<
  typeof ble.CMD_GET_UPGRADE_RECORD_ACK
>['upgradeRecord'];

/** One file for the sanitizer. */
export interface PackageFile extends ListedFile {
  readonly filePath: string;
  /** Its number in the package; the description itself has 0. */
  readonly fileIndex: number;
  readonly pkgCount: number;
}

/** An unpacked package, ready to be sent. */
export interface PackageDescription {
  /** Not NORMAL for one that holds another one, whose files they are then. */
  readonly pkgType: number;
  /** In the order in which they are sent; the first is the description itself. */
  readonly filesDesc: readonly PackageFile[];
  /** Goes before them, where the sanitizer has asked for it. */
  readonly intermediate?: PackageFile;
  /** Where the transfer goes on, if one of this very package broke off. */
  readonly resume?: UpgradeRecord;
  /** For the progress: all pieces, and those that the sanitizer has already. */
  readonly totalSplitPkgCount: number;
  readonly sentSplitPkgCount: number;
}

/**
 * Fetches new firmware, unless it is here, and unpacks it. `record` is what the sanitizer remembers; null
 * when it has said that it needs the intermediate package first.
 */
export async function preparePackage(
  { resultData, firVersion }: FirmwareUpdate,
  record: UpgradeRecord | null,
): Promise<PackageDescription> {
  const size = await getChunkSize();
  await unpack(await downloadArchive(resultData), UPGRADE_OTA_UNZIP_PATH);
  const outer = await listFiles(UPGRADE_OTA_UNZIP_PATH, size);
  const isNormal = outer.pkgType === PKG_TYPE.NORMAL;
  const filesDesc = isNormal ? outer.files : await listPackedFiles(outer.files, size);
  const intermediate = record ? undefined : outer.files.find(isIntermediate);
  if (!record && (isNormal || !intermediate)) {
    throw new Error('The sanitizer needs an intermediate package, and there is none');
  }
  const resume = record?.status === 1 && record.pkgVersion === firVersion ? record : undefined;
  return {
    pkgType: outer.pkgType,
    filesDesc,
    intermediate,
    resume,
    totalSplitPkgCount: countChunksIn(intermediate ? [intermediate, ...filesDesc] : filesDesc),
    sentSplitPkgCount: resume ? countSentChunks(filesDesc, resume, size) : 0,
  };
}

const isIntermediate = ({ fileType }: PackageFile) =>
  fileType !== FILE_TYPE.OTA_DESC_FILE && fileType !== FILE_TYPE.ZIP_PKG;

async function listPackedFiles(outer: readonly PackageFile[], size: number) {
  const packed = outer.find(({ fileType }) => fileType === FILE_TYPE.ZIP_PKG);
  if (!packed) {
    throw new Error('The package should hold another one');
  }
  await unpack(packed.filePath, UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH);
  return (await listFiles(UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH, size)).files;
}

async function listFiles(folder: string, size: number) {
  const bytes = await readFile(`${folder}${DESC_FILE_NAME}`);
  const { pkgType, listed } = readDescription(bytes);
  const description = {
    fileType: FILE_TYPE.OTA_DESC_FILE,
    fileSize: bytes.length,
    fileName: DESC_FILE_NAME,
  };
  const files = [description, ...listed].map(
    (file, fileIndex): PackageFile => ({
      ...file,
      fileIndex,
      filePath: `${folder}${file.fileName}`,
      pkgCount: countChunks(file.fileSize, size),
    }),
  );
  return { pkgType, files };
}

const countChunksIn = (files: readonly PackageFile[]) =>
  files.reduce((count, { pkgCount }) => count + pkgCount, 0);

function countSentChunks(
  files: readonly PackageFile[],
  { fileName, offset }: UpgradeRecord,
  size: number,
): number {
  const at = files.findIndex((file) => file.fileName === fileName);
  const started = files[at];
  return started
    ? countChunksIn(files.slice(0, at)) + nextChunkIndex(offset, started.fileSize, size)
    : 0;
}

/** The pieces of a file, and with which one to begin. `record` is that of a transfer of this very file. */
export async function splitFile(
  { filePath, fileIndex, fileName, fileType }: PackageFile,
  record: UpgradeRecord | null,
) {
  const size = await getChunkSize();
  const bytes = await readFile(filePath);
  const isStarted = record?.fileName === fileName;
  return {
    pkgs: splitIntoChunks(bytes, fileIndex, size),
    index: isStarted ? nextChunkIndex(record.offset, bytes.length, size) : 0,
    fileName,
    fileType,
  };
}
