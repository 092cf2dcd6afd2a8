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

/** The sanitizer's report about the last transfer. */
export type UpgradeRecord = SanitizerSuccessData<
  typeof ble.CMD_GET_UPGRADE_RECORD_ACK
>['upgradeRecord'];

/** The `status` after an interrupted transfer. 0: there is nothing to resume. Other values are errors. */
export const INTERRUPTED = 1;

export interface PackageFile extends ListedFile {
  readonly filePath: string;
  /** 0 is the file that describes the package. */
  readonly fileIndex: number;
  /** The number of chunks. */
  readonly pkgCount: number;
}

/** An unpacked firmware package that is ready to send: its files, and how many chunks they have. */
export interface UpgradePackage {
  /** If this isn't `NORMAL`, `filesDesc` lists the files of an inner package. */
  readonly pkgType: number;
  /** In the order of sending. */
  readonly filesDesc: readonly PackageFile[];
  /** Firmware that an old sanitizer has to install before the new one. */
  readonly intermediate?: PackageFile;
  /** Set if the transfer of this package was interrupted. */
  readonly resume?: UpgradeRecord;
  /** The number of chunks in all files. */
  readonly totalSplitPkgCount: number;
  /** The number of chunks that the sanitizer already has. */
  readonly sentSplitPkgCount: number;
}

/**
 * Downloads and unpacks new firmware. `record` is null for very old firmware, which can't send a record and
 * needs an intermediate version first.
 */
export async function preparePackage(
  { resultData, firVersion }: FirmwareUpdate,
  record: UpgradeRecord | null,
): Promise<UpgradePackage> {
  const chunkSize = await getChunkSize();
  await unpack(await downloadArchive(resultData), UPGRADE_OTA_UNZIP_PATH);
  const outer = await listFiles(UPGRADE_OTA_UNZIP_PATH, chunkSize);
  const isNormal = outer.pkgType === PKG_TYPE.NORMAL;
  const filesDesc = isNormal ? outer.files : await unpackInnerPackage(outer.files, chunkSize);
  const needsIntermediate = !record;
  const intermediate =
    needsIntermediate && !isNormal ? outer.files.find(isIntermediate) : undefined;
  if (needsIntermediate && !intermediate) {
    throw new Error('The required intermediate firmware package is missing');
  }
  const canResume = record?.status === INTERRUPTED && record.pkgVersion === firVersion;
  const resume = canResume ? record : undefined;
  const chunkCount = countChunksIn(intermediate ? [intermediate, ...filesDesc] : filesDesc);
  const sentChunkCount = resume ? countSentChunks(filesDesc, resume, chunkSize) : 0;
  return {
    pkgType: outer.pkgType,
    filesDesc,
    intermediate,
    resume,
    totalSplitPkgCount: chunkCount,
    sentSplitPkgCount: sentChunkCount,
  };
}

/** An outer package contains its description, the inner package and maybe the intermediate firmware. */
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
  const descriptionFile = {
    fileType: FILE_TYPE.OTA_DESC_FILE,
    fileSize: bytes.length,
    fileName: DESC_FILE_NAME,
  };
  const files = [descriptionFile, ...listedFiles].map(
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
  files.reduce((total, { pkgCount: chunkCount }) => total + chunkCount, 0);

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

/** The returned `index` is the first chunk that the sanitizer doesn't have yet. */
export async function splitFile(
  { filePath, fileIndex, fileName, fileType }: PackageFile,
  resume: UpgradeRecord | undefined,
) {
  const chunkSize = await getChunkSize();
  const bytes = await readFile(filePath);
  const chunks = splitIntoChunks(bytes, fileIndex, chunkSize);
  const isStarted = resume?.fileName === fileName;
  const index = isStarted ? nextChunkIndex(resume.offset, bytes.length, chunkSize) : 0;
  return { pkgs: chunks, index, fileName, fileType };
}
