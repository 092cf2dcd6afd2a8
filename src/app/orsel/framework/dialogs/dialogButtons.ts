import { COLOR } from '@orsel/foundation/constants/COLOR';

export interface DialogButtonOptions {
  /** Text of the cancel button. */
  canBtnTxt?: string;
  canBtnColor?: string;
  /** Handler of the cancel button. */
  canBtnOnPress?: () => void;
  confirmBtnTxt?: string;
  confirmBtnColor?: string;
  confirmBtnOnPress?: () => void;
  isDestructive?: boolean;
}

/** `close` closes the popup, then runs the handler. */
export function dialogButtons(options: DialogButtonOptions, close: (handler?: () => void) => void) {
  const button = (title?: string, color?: string, handler?: () => void) =>
    title ? [{ title, color, onPress: () => close(handler) }] : [];
  return [
    ...button(options.canBtnTxt, options.canBtnColor, options.canBtnOnPress),
    ...button(
      options.confirmBtnTxt,
      options.confirmBtnColor ?? (options.isDestructive ? COLOR.COLOR_DA1111 : undefined),
      options.confirmBtnOnPress,
    ),
  ];
}
