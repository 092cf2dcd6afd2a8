import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseComponent } from '../BaseComponent';
import { askWhether } from './askWhether';

/** The phone forbids what the screen is for: the user goes to the phone's settings, or just back. */
export async function offerSettings(
  page: BaseComponent,
  content: string,
  buttons: { canBtnTxt?: string; confirmBtnTxt?: string } = {},
): Promise<void> {
  // It said what the permission is for: the phone has asked by now.
  page.hidenReqAuthView();
  const isWanted = await askWhether(page, { content, ...buttons });
  page.goBack();
  if (isWanted) {
    appWide().openAppSettingView();
  }
}
