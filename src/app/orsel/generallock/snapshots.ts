import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { Log_W } from '@orsel/foundation/log/Log';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { files } from '@platform/files';
import { httpRequest } from '@platform/http';
import { uploadObject } from '@platform/objectStorage';

/** A picture of the call with a visitor, which then leaves the phone. Gives whether there is a place for it. */
export function uploadVideoSnapshot(path: string, imageUrl: string | undefined): boolean {
  if (!imageUrl) {
    return false;
  }
  fillIn(path, imageUrl)
    .finally(() => files.remove(path))
    .catch((error) => Log_W('The call gets no picture', error));
  return true;
}

/** The lock itself may have left a picture there. Its address may be signed for GET alone. */
async function fillIn(path: string, imageUrl: string): Promise<void> {
  const isThere = await httpRequest({ url: imageUrl, method: 'GET' }).then(
    ({ status }) => status === 200,
    () => false,
  );
  if (!isThere) {
    const { data: token } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_DEVICE_SNAP_IMG_URL_TOKEN({
      imageUrl,
    });
    await uploadObject(token, path);
  }
}

/** The first picture of a record's video, for a record that has none. */
export interface RecordSnapshot {
  readonly type: number;
  readonly deviceId: string;
  /** Both are the record's. */
  readonly id: number;
  readonly ctime: number;
  readonly filepath: string;
}

/** It becomes the record's own. */
export async function uploadSnapshotFromVideo(snapshot: RecordSnapshot) {
  const { type, deviceId, id, ctime, filepath } = snapshot;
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
