import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseComponent } from '../BaseComponent';
import { confirm } from './confirm';

interface Options {
  canBtnTxt?: string;
  confirmBtnTxt?: string;
  /** The screen is of use without it. */
  shouldStay?: boolean;
}

/** The phone forbids what the screen is for: the user goes to the phone's settings, or just back. Tells which. */
export async function promptToOpenSettings(
  page: BaseComponent,
  content: string,
  { shouldStay = false, ...buttons }: Options = {},
): Promise<boolean> {
  // It said what the permission is for: the phone has asked by now.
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
