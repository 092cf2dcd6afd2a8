import { nativeModule } from '../nativeModule';

/** iOS; Android's permissions are asked for through `permissions`. */
export interface PermissionModuleContract {
  hasMicrophonePermission(): Promise<boolean>;
  /** Spelled so in the native part. */
  hasCamarePermission(): Promise<boolean>;
  hasPhotoPermission(): Promise<boolean>;
}

export const PermissionModule = nativeModule<PermissionModuleContract>('PermissionModule');
