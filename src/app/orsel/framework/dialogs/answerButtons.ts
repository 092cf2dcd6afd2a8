import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';

export interface AnswerOptions {
  /** The left button. */
  canBtnTxt?: string;
  canBtnColor?: string;
  canBtnOnPress?: () => void;
  /** The right button. */
  confirmBtnTxt?: string;
  confirmBtnColor?: string;
  confirmBtnOnPress?: () => void;
}

/** The buttons that have a text. `close` closes the pop-up, then does what the button is for. */
export function answerButtons(options: AnswerOptions, close: (handler?: () => void) => void) {
  const button = (title?: string, color?: string, handler?: () => void) =>
    title ? [{ title, color: color ?? usualColor(title), onPress: () => close(handler) }] : [];
  return [
    ...button(options.canBtnTxt, options.canBtnColor, options.canBtnOnPress),
    ...button(options.confirmBtnTxt, options.confirmBtnColor, options.confirmBtnOnPress),
  ];
}

/** What can't be undone is red. Some screens are Chinese in every language. */
const usualColor = (title: string) =>
  ['删除', strings('common.deleteTxt')].includes(title) ? COLOR.COLOR_DA1111 : undefined;
