import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseComponent } from '../BaseComponent';
import { confirm } from './confirm';

interface Options {
  canBtnTxt?: string;
  confirmBtnTxt?: string;
  shouldKeepScreenOpen?: boolean;
}

/**
 * Explains a missing permission and offers to open the phone's settings. Resolves to true if the user opens
 * the settings.
 */
export async function promptToOpenSettings(
  page: BaseComponent,
  content: string,
  { shouldKeepScreenOpen = false, ...buttons }: Options = {},
): Promise<boolean> {
  // Hides the explanation of the system's permission dialog, which has closed by now.
  page.hidenReqAuthView();
  const isConfirmed = await confirm(page, { content, ...buttons });
  if (!shouldKeepScreenOpen) {
    page.goBack();
  }
  if (isConfirmed) {
    appWide().openAppSettingView();
  }
  return isConfirmed;
}
