import type { LockAddMethod } from './addGuides';

export interface LockModel {
  /** One or several models, such as "F8/F8H/F8H Pro". */
  readonly model: string;
  readonly serialPrefix: string;
  readonly family: 'Tolvin' | 'General' | 'D1';
  /** Hardware code that the lock sends to the app. */
  readonly structure: string;
  readonly addMethod: LockAddMethod;
  readonly minAppVersion?: string;
  readonly picture: string;
}

const lock = (
  model: string,
  serialPrefix: string,
  family: LockModel['family'],
  structure: string,
  addMethod: LockAddMethod,
  picture: string,
  minAppVersion?: string,
): LockModel => ({
  model,
  serialPrefix,
  family,
  structure,
  addMethod,
  picture,
  ...(minAppVersion && { minAppVersion }),
});

export const hotspotNamePrefix = (model: string) => `TL_${model}_`;

export const lockModels = [
  lock('M4R', 'E2', 'Tolvin', 'TLLMX01', 'TLScanQR', 'lock-m4'),
  // D1 is both the start of the serials and the family.
  lock('L7/L7X', 'D1', 'D1', 'L7', 'TLSoftAP', 'lock-l7'),
  lock('F8C', '32', 'Tolvin', 'F8', 'TLNormalKeyboardBle', 'lock-f8'),
  lock('F8/F8H/F8H Pro', '22', 'Tolvin', 'F8', 'TLNormalKeyboardBle', 'lock-f8'),
  lock('H1R', 'E3', 'General', 'TLLHX01', 'GeneralScanQR', 'lock-h', '7.2.0'),
  lock('H6R', 'E4', 'Tolvin', 'TLLHX01', 'TLKeyboardSoftAP', 'lock-h', '7.2.0'),
  lock('P9R', '62', 'Tolvin', 'P9', 'TLScanQR', 'lock-p9'),
  lock('Z6R', '73', 'Tolvin', 'Z6', 'TLD6KeyboardBle', 'lock-z'),
  lock('Z3R', 'D3', 'General', 'TLLZX01', 'GeneralScanQR', 'lock-z', '7.2.0'),
  lock('J2R', '520F', 'Tolvin', 'J2', 'TLScanQR', 'lock-j2'),
  lock('B3', '02', 'Tolvin', 'B3', 'TLScreenBle', 'lock-b3'),
  lock('D9', '12', 'Tolvin', 'D9', 'TLScreenBle', 'lock-d9'),
  lock('U3M+', 'D5', 'General', 'TLLZX01', 'GeneralScanQR', 'lock-u3', '7.2.1'),
  lock('U3R', '82', 'Tolvin', 'TLLUX01', 'TLScanQR', 'lock-u3'),
  lock('W7', 'D7', 'General', 'TLLZX01', 'GeneralScanQR', 'lock-w7', '7.2.0'),
];
