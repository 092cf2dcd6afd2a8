import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { View } from 'react-native';

interface BadgeDotProps {
  size?: number;
  color?: string;
}

/** A dot that marks unread or new content. */
export const BadgeDot = ({ size = 8, color = COLOR.COLOR_F93030 }: BadgeDotProps) => (
  <View
    role="img"
    aria-label={strings('common.newTxt')}
    style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }}
  />
);
