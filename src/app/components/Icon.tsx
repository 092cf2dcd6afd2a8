import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Path, Svg } from '@platform/svg';
import { StyleSheet } from 'react-native';
import { icons } from './icons.generated';

export type IconName = keyof typeof icons;

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  /** For an icon that says something on its own; beside a text it is decoration. */
  label?: string;
}

export function Icon({ name, size = 24, color = COLOR.COLOR_333333, label }: IconProps) {
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      style={[styles.whole]}
      role="img"
      aria-label={label}
      aria-hidden={!label}
    >
      <Path d={icons[name]} fill={color} />
    </Svg>
  );
}

// In a full row a browser would make it smaller. Phones don't.
const styles = StyleSheet.create({ whole: { flexShrink: 0 } });
