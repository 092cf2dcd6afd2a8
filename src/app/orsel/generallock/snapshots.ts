import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { Log_W } from '@orsel/foundation/log/Log';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { files } from '@platform/files';
import { httpRequest } from '@platform/http';
import { uploadObject } from '@platform/objectStorage';

/** Uploads a picture of a video call in the background, then deletes it from the phone. */
export function uploadCallSnapshot(path: string, imageUrl: string | undefined): boolean {
  if (!imageUrl) {
    return false;
  }
  uploadIfMissing(path, imageUrl)
    .finally(() => files.remove(path))
    .catch((error) => Log_W('The snapshot of a call could not be uploaded', error));
  return true;
}

/**
 * The lock may already have uploaded the picture. A GET request checks this, because the URL may reject HEAD
 * requests.
 */
async function uploadIfMissing(path: string, imageUrl: string): Promise<void> {
  const exists = await httpRequest({ url: imageUrl, method: 'GET' }).then(
    ({ status }) => status === 200,
    () => false,
  );
  if (!exists) {
    const { data: token } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_DEVICE_SNAP_IMG_URL_TOKEN({
      imageUrl,
    });
    await uploadObject(token, path);
  }
}

/** A picture that the app has taken from a record's video, because the record has none. */
export interface RecordSnapshot {
  /** Always 1, which stands for a picture of a record. */
  readonly type: number;
  readonly deviceId: string;
  /** `id` and `ctime` of the record. */
  readonly id: number;
  readonly ctime: number;
  readonly filepath: string;
  /** The lock's own picture. It is only replaced if the storage doesn't have it. */
  readonly imageUrl?: string;
}

/** A picture that has failed to load may still exist. */
const isMissing = async (imageUrl: string | undefined) =>
  CommonUtils.isEmpty(imageUrl) ||
  (await httpRequest({ url: imageUrl, method: 'GET' })).status === 404;

export async function uploadRecordSnapshot(snapshot: RecordSnapshot) {
  const { type, deviceId, id, ctime, filepath, imageUrl } = snapshot;
  if (!(await isMissing(imageUrl))) {
    return undefined;
  }
  const filename = getFileName(filepath);
  const { data: token } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_UPLOAD_OSS_TOKEN({
    type,
    filename,
    deviceId,
  });
  await uploadObject(token, filepath);
  return GENERAL_LOCK_API.GENERAL_LOCK_UPLOAD_RECORD_SNAPSHOT({
    id,
    type,
    fileUrl: token.url,
    ctime,
  });
}
