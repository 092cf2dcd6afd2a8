import { downloadOnce } from '@orsel/appwide/media';
import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { requestPhotoPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { toasts } from '@orsel/framework/hud/toasts';
import type { ViewerRecord } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { imageEditor } from '@platform/imageEditor';
import { photoLibrary } from '@platform/photoLibrary';
import type { QuarterTurn } from './snapRotation';

export async function savePicture(record: ViewerRecord, turn: QuarterTurn): Promise<void> {
  if (!(await requestPhotoPermission())) {
    toasts.show(strings('localImageViewer.storagePermissionTitle'));
    return;
  }
  await withFailureToast(async () => {
    await photoLibrary.save(await downloadUprightPicture(record, turn), 'photo');
    toasts.show(strings('localImageViewer.saveSuccessTitle'));
  });
}

export const sharePicture = (record: ViewerRecord, turn: QuarterTurn): Promise<void> =>
  withFailureToast(async () => {
    new SystemManager().shareFile(await downloadUprightPicture(record, turn));
  });

async function downloadUprightPicture({ imageUrl = '' }: ViewerRecord, turn: QuarterTurn) {
  const path = await downloadOnce(imageUrl, AppFilePaths.IMAGE_VIEWER_DOWNLOAD_PATH);
  const url = `file://${path}`;
  return turn === 0 ? url : imageEditor.rotate(url, turn);
}

async function withFailureToast(work: () => Promise<void>): Promise<void> {
  try {
    await work();
  } catch (error) {
    Log_W('A picture could not be exported', error);
    toasts.show(strings('localImageViewer.saveFailedTitle'));
  }
}
