import { Path, Svg } from '@platform/svg';
import { StyleSheet, View } from 'react-native';
import { toQR } from 'toqr';

/** Free cells around the code, without which scanners don't find it. */
const MARGIN = 4;

interface QrCodeProps {
  text: string;
  /** What it is for. */
  label: string;
}

export function QrCode({ text, label }: QrCodeProps) {
  const cells = toQR(text);
  const side = Math.sqrt(cells.length);
  const dark = Array.from(cells, (cell, place) =>
    cell ? `M${place % side} ${Math.floor(place / side)}h1v1h-1z` : '',
  );
  const whole = side + 2 * MARGIN;
  return (
    <View accessible role="img" aria-label={label} style={styles.code}>
      <Svg viewBox={`${-MARGIN} ${-MARGIN} ${whole} ${whole}`}>
        <Path d={dark.join('')} fill="#000000" />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  code: { alignSelf: 'center', width: 240, height: 240, backgroundColor: '#FFFFFF' },
});
