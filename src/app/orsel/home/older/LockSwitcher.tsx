/*
 * Keeps whether the lock list is open, while the parent owns the locks and the selected index. The
 * title toggles the list. Picking a row, adding a lock or pressing the backdrop closes it, and the
 * first two also tell the parent. `children` stay mounted below the overlay, so opening the list
 * doesn't reset them.
 */
import { animationDuration } from '@components/animationDuration';
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { hasNativeDriver } from '@platform/nativeDriver';
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Easing, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { LockRow, ROW_HEIGHT } from './LockRow';
import { lockDisplayName } from './lockTexts';

interface LockSwitcherProps {
  /**
   * The rows use `lockSn` as their React key, so it has to differ between the locks.
   */
  locks: readonly HomeLock[];
  /**
   * The title reads `locks[selected]` without a check, so the list must not be empty and the index
   * must be in range.
   */
  selected: number;
  onSelect: (index: number) => void;
  onAdd: () => void;
  children: ReactNode;
}

/** Shows the name of the selected lock. A press on the name opens the list of all locks over `children`. */
export function LockSwitcher(props: LockSwitcherProps) {
  const { locks, selected, onSelect, onAdd, children } = props;
  const [isOpen, setOpen] = useState(false);
  // Returns a handler instead of running anything, so it can be called during render. A press on
  // the row that is already selected calls `onSelect` too.
  const closeAnd = (callback: () => void) => () => {
    setOpen(false);
    callback();
  };
  return (
    <View style={styles.fill}>
      <Touchable onPress={() => setOpen(!isOpen)} style={styles.title}>
        <Text numberOfLines={1} style={[textStyles.title, styles.name]}>
          {lockDisplayName(locks[selected])}
        </Text>
        <Arrow isUp={isOpen} />
      </Touchable>
      <View style={styles.fill}>
        {children}
        {isOpen && (
          <View style={StyleSheet.absoluteFill}>
            <ScrollView style={styles.list}>
              {locks.map((lock, index) => (
                <LockRow
                  key={lock.lockSn}
                  lock={lock}
                  isSelected={index === selected}
                  onPress={closeAnd(() => onSelect(index))}
                />
              ))}
            </ScrollView>
            <View style={styles.footer}>
              <Button title="添加门锁" onPress={closeAnd(onAdd)} />
            </View>
            <Pressable aria-hidden style={styles.backdrop} onPress={() => setOpen(false)} />
          </View>
        )}
      </View>
    </View>
  );
}

function Arrow({ isUp }: { isUp: boolean }) {
  // The initializer creates the value once. It survives renders, so a turn that is reversed
  // halfway starts from the current angle.
  const [rotation] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const toValue = isUp ? 1 : 0;
    Animated.timing(rotation, {
      toValue,
      duration: animationDuration(300),
      easing: Easing.linear,
      useNativeDriver: hasNativeDriver,
    }).start();
  }, [rotation, isUp]);
  // At 0.5, for example, the arrow stands at 90deg.
  const rotate = rotation.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '180deg'] });
  return (
    <Animated.View style={{ transform: [{ rotate }] }}>
      <Icon name="chevronDown" size={20} color={COLOR.COLOR_WHITE} />
    </Animated.View>
  );
}

/**
 * `flexGrow: 0` lets a short list shrink to its rows: two locks take 134, while five are capped at
 * 201 and scroll. `backdrop` fills the height that the list and the footer leave.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  title: { flexDirection: 'row', gap: 4, height: 48, paddingHorizontal: 48 },
  name: { flexShrink: 1, color: COLOR.COLOR_WHITE },
  backdrop: { flex: 1, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  list: { flexGrow: 0, maxHeight: 3 * ROW_HEIGHT, backgroundColor: COLOR.COLOR_WHITE },
  footer: { alignItems: 'center', paddingVertical: 12, backgroundColor: COLOR.COLOR_F5F5F5 },
});
