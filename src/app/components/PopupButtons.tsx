import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { textStyles } from './textStyles';

interface PopupButton {
  title: string;
  color?: string;
  onPress: () => unknown;
}

/** The buttons at the bottom of a popup. The last one is the main action. */
export function PopupButtons({ buttons }: { buttons: readonly PopupButton[] }) {
  return (
    <View style={styles.row}>
      {buttons.map(({ title, color, onPress }, index) => (
        <Touchable
          key={title}
          onPress={onPress}
          style={[styles.button, index > 0 && styles.withSeparator]}
        >
          <Text
            style={[
              textStyles.body,
              styles.title,
              index === buttons.length - 1 && styles.main,
              color !== undefined && { color },
            ]}
          >
            {title}
          </Text>
        </Touchable>
      ))}
    </View>
  );
}

const separatorColor = { borderColor: COLOR.COLOR_E7E7E7 };

const styles = StyleSheet.create({
  row: { ...separatorColor, flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth },
  button: { flex: 1, minHeight: 47, paddingHorizontal: 8, paddingVertical: 8 },
  withSeparator: { ...separatorColor, borderLeftWidth: StyleSheet.hairlineWidth },
  title: { textAlign: 'center' },
  main: { fontWeight: '600' },
});
