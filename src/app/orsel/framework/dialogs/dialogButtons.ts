import { COLOR } from '@orsel/foundation/constants/COLOR';

export interface DialogButtonOptions {
  /** The button on the left, usually "Cancel". */
  canBtnTxt?: string;
  canBtnColor?: string;
  canBtnOnPress?: () => void;
  /** The confirm button, on the right. */
  confirmBtnTxt?: string;
  confirmBtnColor?: string;
  confirmBtnOnPress?: () => void;
  /** Shows the confirm button in red. */
  isDestructive?: boolean;
}

/** Returns the buttons that have a text. `close` closes the popup and then runs the handler. */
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
