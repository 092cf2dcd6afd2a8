import { nativeModule } from '../nativeModule';

/** iOS only. On Android, src/platform/permissions.ts requests permissions. */
export interface PermissionModuleContract {
  /** Doesn't prompt the user. */
  hasMicrophonePermission(): Promise<boolean>;
  /** Prompts the user on the first call. The native method has this typo. */
  hasCamarePermission(): Promise<boolean>;
  /** Prompts the user on the first call. Also true if the user allows access to selected photos only. */
  hasPhotoPermission(): Promise<boolean>;
}

export const PermissionModule = nativeModule<PermissionModuleContract>('PermissionModule');
