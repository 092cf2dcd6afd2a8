import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { inChinese } from '@orsel/i18n/inChinese';

export const showInfoPopup = (page: BaseComponent, content: string): void =>
  page.showWarnPopup({ content, confirmBtnTxt: inChinese.confirm });
