/*
 * Draws a round button whose title, icon and colour come from `appearanceOf`, which decides by the
 * serial number and the door state. A firmware update adds a red mark over the icon but doesn't
 * change the rest.
 */
import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { locks } from '@orsel/foundation/constants/locks';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import { StyleSheet, View } from 'react-native';

interface StatusBadgeProps {
  lock: HomeDetail;
  hasNewVersion: boolean;
  onPress: () => void;
}

/** Shows whether the door is locked, if the lock reports this. */
export function StatusBadge({ lock, hasNewVersion, onPress }: StatusBadgeProps) {
  const [title, icon, color] = appearanceOf(lock);
  return (
    <Touchable onPress={onPress} style={styles.badge}>
      <Icon name={icon} size={72} color={color} />
      {hasNewVersion && (
        <View style={styles.update}>
          <Icon name="update" color={COLOR.COLOR_F93030} />
        </View>
      )}
      <Text style={[textStyles.body, { color }]}>{title}</Text>
    </Touchable>
  );
}

type Appearance = readonly [title: string, icon: IconName, color: string];

/** `door`: 0 = open, 1 = locked. */
function appearanceOf({ lockSn, door }: HomeDetail): Appearance {
  // For a serial number without this prefix, `door` is ignored, even if it is 0.
  const reportsDoor = lockSn.startsWith(locks.LOCK_TYPE_U3R_WITH_SN);
  // The strict comparison keeps a missing `door` from counting as open.
  if (reportsDoor && door === 0) {
    return ['未上锁', 'lockOpenVariantOutline', COLOR.COLOR_F93030];
  }
  // A lock with the prefix and a `door` of 1 gets '已上锁'. With `door` undefined it gets the prompt
  // to manage the lock, with the same icon and colour.
  const title = reportsDoor && door === 1 ? '已上锁' : '点击管理门锁';
  return [title, 'lockOutline', COLOR.COLOR_707EDB];
}

/**
 * The radius of 91 is half of 182, which makes the badge a circle. `update` is absolute so that
 * the mark doesn't push the icon down.
 */
const styles = StyleSheet.create({
  badge: {
    alignSelf: 'center',
    gap: 8,
    width: 182,
    height: 182,
    marginVertical: 16,
    borderRadius: 91,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  update: { position: 'absolute', top: 32, right: 40 },
});
