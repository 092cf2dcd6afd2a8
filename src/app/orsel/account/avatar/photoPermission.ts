import {
  requestCameraPermission,
  requestWritePermission,
} from '@orsel/cloud/permissions/PermissionUtils';
import type { PhotoSource } from '@orsel/framework/pickPhoto';

export const photoPermission = {
  camera: {
    request: requestCameraPermission,
    title: 'permissionMessage.camera',
    content: 'permissionMessage.cameraContent',
    refusal: 'permissionMessage.noCameraPermissionPopContent',
  },
  album: {
    // Requests read access as well.
    request: requestWritePermission,
    title: 'permissionMessage.storage',
    content: 'permissionMessage.storageContent',
    refusal: 'permissionMessage.noStoragePermissionPopContent',
  },
} as const satisfies Record<PhotoSource, object>;
