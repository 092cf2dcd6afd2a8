import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseComponent } from '../BaseComponent';
import { askWhether } from './confirm';

interface Options {
  canBtnTxt?: string;
  confirmBtnTxt?: string;
  /** The screen is of use without it. */
  stays?: boolean;
}

/** The phone forbids what the screen is for: the user goes to the phone's settings, or just back. Tells which. */
export async function offerSettings(
  page: BaseComponent,
  content: string,
  { stays = false, ...buttons }: Options = {},
): Promise<boolean> {
  // It said what the permission is for: the phone has asked by now.
  page.hidenReqAuthView();
  const isWanted = await askWhether(page, { content, ...buttons });
  if (!stays) {
    page.goBack();
  }
  if (isWanted) {
    appWide().openAppSettingView();
  }
  return isWanted;
}
