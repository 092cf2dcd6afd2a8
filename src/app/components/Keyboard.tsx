import { COLOR } from '@orsel/foundation/constants/COLOR';
import { PX2DP_H, PX2DP_W } from '@orsel/foundation/screen/scaling';
import { strings } from '@orsel/i18n/strings';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';

interface KeyboardProps {
  keyboardType?: 'number-pad' | 'decimal-pad';
  onKeyPress?: (key: string) => void;
  onDelete?: () => void;
  /** Called when the delete key is held down. */
  onClear?: () => void;
}

const digits = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
];

/** An in-app numeric keypad, so that passwords don't pass through the phone's keyboard. */
export function Keyboard(props: KeyboardProps) {
  const { keyboardType = 'number-pad', onKeyPress, onDelete, onClear } = props;
  const renderCharacter = (text: string) => (
    <Key key={text} onPress={() => onKeyPress?.(text)}>
      <Text style={[styles.text, { fontSize: PX2DP_W(20) }]}>{text}</Text>
    </Key>
  );
  return (
    <View style={styles.keys}>
      {digits.map((row) => (
        <View key={row[0]} style={styles.row}>
          {row.map(renderCharacter)}
        </View>
      ))}
      <View style={styles.row}>
        {keyboardType === 'decimal-pad' ? renderCharacter('.') : <View style={styles.key} />}
        {renderCharacter('0')}
        <Key isGrey label={strings('common.deleteTxt')} onPress={onDelete} onLongPress={onClear}>
          <Icon name="backspaceOutline" />
        </Key>
      </View>
    </View>
  );
}

interface KeyProps {
  label?: string;
  isGrey?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  children: ReactNode;
}

function Key({ label, isGrey = false, children, ...handlers }: KeyProps) {
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={label}
      style={({ pressed }) => [
        styles.key,
        { height: PX2DP_H(48) },
        !isGrey && styles.white,
        pressed && styles.pressed,
      ]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  keys: { backgroundColor: COLOR.background, userSelect: 'none' },
  row: { flexDirection: 'row' },
  key: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderRightWidth: StyleSheet.hairlineWidth,
    borderColor: COLOR.COLOR_DEDEDE,
  },
  white: { backgroundColor: COLOR.COLOR_WHITE },
  pressed: { backgroundColor: COLOR.COLOR_D8D8D8 },
  text: { color: COLOR.COLOR_141418 },
});
