import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Path, Svg } from '@platform/svg';
import { StyleSheet } from 'react-native';
import { icons } from './icons.generated';

export type IconName = keyof typeof icons;

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  /** Accessibility label. Omit it if a text next to the icon says the same. */
  label?: string;
}

export function Icon({ name, size = 24, color = COLOR.COLOR_333333, label }: IconProps) {
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      style={[styles.icon]}
      role="img"
      aria-label={label}
      aria-hidden={!label}
    >
      <Path d={icons[name]} fill={color} />
    </Svg>
  );
}

// Browsers would shrink the icon in a full row; phones don't.
const styles = StyleSheet.create({ icon: { flexShrink: 0 } });
