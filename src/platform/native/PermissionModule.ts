import { nativeModule } from '../nativeModule';

/** iOS; Android's permissions are asked for through `permissions`. */
export interface PermissionModuleContract {
  /** Asks nobody. */
  hasMicrophonePermission(): Promise<boolean>;
  /** Asks whoever hasn't been asked yet. Spelled so in the native part. */
  hasCamarePermission(): Promise<boolean>;
  /** Asks whoever hasn't been asked yet. Access to some photos counts as allowed. */
  hasPhotoPermission(): Promise<boolean>;
}

export const PermissionModule = nativeModule<PermissionModuleContract>('PermissionModule');
