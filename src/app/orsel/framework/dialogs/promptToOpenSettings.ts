import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseComponent } from '../BaseComponent';
import { confirm } from './confirm';

interface Options {
  canBtnTxt?: string;
  confirmBtnTxt?: string;
  /** True if the screen also works without the permission. Otherwise it closes. */
  shouldStay?: boolean;
}

/**
 * Explains a missing permission and offers to open the phone's settings. Resolves to true if the user opens
 * them.
 */
export async function promptToOpenSettings(
  page: BaseComponent,
  content: string,
  { shouldStay = false, ...buttons }: Options = {},
): Promise<boolean> {
  // The banner explained the system dialog, which has closed by now.
  page.hidenReqAuthView();
  const isConfirmed = await confirm(page, { content, ...buttons });
  if (!shouldStay) {
    page.goBack();
  }
  if (isConfirmed) {
    appWide().openAppSettingView();
  }
  return isConfirmed;
}
