import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';

interface HeaderBackButtonProps {
  onPress: (() => unknown) | undefined;
  color?: string;
}

/** A back button with its own handler, e.g. for a screen that asks before it closes. */
export function HeaderBackButton({ onPress, color = COLOR.fontColor }: HeaderBackButtonProps) {
  return (
    <Touchable label={strings('common.backTxt')} onPress={() => onPress?.()} style={style}>
      <Icon name="arrowLeft" color={color} />
    </Touchable>
  );
}

const style = { marginLeft: 2 };
