import { Path, Svg } from '@platform/svg';
import { StyleSheet, View } from 'react-native';
import { toQR } from 'toqr';

/** Empty cells around the code, which scanners need. */
const MARGIN = 4;

interface QrCodeProps {
  text: string;
  label: string;
}

export function QrCode({ text, label }: QrCodeProps) {
  const cells = toQR(text);
  const side = Math.sqrt(cells.length);
  const dark = Array.from(cells, (cell, index) =>
    cell ? `M${index % side} ${Math.floor(index / side)}h1v1h-1z` : '',
  );
  const viewSize = side + 2 * MARGIN;
  return (
    <View accessible role="img" aria-label={label} style={styles.code}>
      <Svg viewBox={`${-MARGIN} ${-MARGIN} ${viewSize} ${viewSize}`}>
        <Path d={dark.join('')} fill="#000000" />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  code: { alignSelf: 'center', width: 240, height: 240, backgroundColor: '#FFFFFF' },
});
