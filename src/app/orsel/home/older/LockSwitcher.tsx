import { animationDuration } from '@components/animationDuration';
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { useNativeDriver } from '@platform/nativeDriver';
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Easing, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { LockRow, ROW_HEIGHT } from './LockRow';
import { lockDisplayName } from './lockWords';

interface LockSwitcherProps {
  locks: readonly HomeLock[];
  /** The place of the lock on show. */
  selected: number;
  onSelect: (place: number) => void;
  onAdd: () => void;
  /** What is shown of the lock. */
  children: ReactNode;
}

/** The name of the lock on show; a press on it lists them all, over the rest of the screen. */
export function LockSwitcher(props: LockSwitcherProps) {
  const { locks, selected, onSelect, onAdd, children } = props;
  const [isOpen, setOpen] = useState(false);
  const closeAnd = (goOn: () => void) => () => {
    setOpen(false);
    goOn();
  };
  return (
    <View style={styles.whole}>
      <Touchable onPress={() => setOpen(!isOpen)} style={styles.title}>
        <Text numberOfLines={1} style={[textStyles.title, styles.name]}>
          {lockDisplayName(locks[selected])}
        </Text>
        <Arrow isUp={isOpen} />
      </Touchable>
      <View style={styles.whole}>
        {children}
        {isOpen && (
          <View style={StyleSheet.absoluteFill}>
            <ScrollView style={styles.list}>
              {locks.map((lock, place) => (
                <LockRow
                  key={lock.lockSn}
                  lock={lock}
                  isSelected={place === selected}
                  onPress={closeAnd(() => onSelect(place))}
                />
              ))}
            </ScrollView>
            <View style={styles.foot}>
              <Button title="添加门锁" onPress={closeAnd(onAdd)} />
            </View>
            <Pressable aria-hidden style={styles.veil} onPress={() => setOpen(false)} />
          </View>
        )}
      </View>
    </View>
  );
}

function Arrow({ isUp }: { isUp: boolean }) {
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const toValue = isUp ? 1 : 0;
    Animated.timing(turn, {
      toValue,
      duration: animationDuration(300),
      easing: Easing.linear,
      useNativeDriver,
    }).start();
  }, [turn, isUp]);
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '180deg'] });
  return (
    <Animated.View style={{ transform: [{ rotate }] }}>
      <Icon name="chevronDown" size={20} color={COLOR.COLOR_WHITE} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1 },
  title: { flexDirection: 'row', gap: 4, height: 48, paddingHorizontal: 48 },
  name: { flexShrink: 1, color: COLOR.COLOR_WHITE },
  veil: { flex: 1, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  list: { flexGrow: 0, maxHeight: 3 * ROW_HEIGHT, backgroundColor: COLOR.COLOR_WHITE },
  foot: { alignItems: 'center', paddingVertical: 12, backgroundColor: COLOR.COLOR_F5F5F5 },
});
