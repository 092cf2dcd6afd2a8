import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { View } from 'react-native';

interface BadgeDotProps {
  /** Across. */
  size?: number;
  color?: string;
}

/** Says that there is something which the user hasn't seen yet. */
export const BadgeDot = ({ size = 8, color = COLOR.COLOR_F93030 }: BadgeDotProps) => (
  <View
    role="img"
    aria-label={strings('common.newTxt')}
    style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }}
  />
);
