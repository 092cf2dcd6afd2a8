/*
 * Draws three buttons for a lock: its users, unlocking from afar and temporary passwords. The
 * start of the serial number and the `remoteAuth` setting decide what the buttons show and do.
 * Navigation and popups go through the `page` that is passed in, so the components here keep no
 * state.
 */
import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import { StyleSheet, View } from 'react-native';
import { cardFromLock } from './cardFromLock';

const { LOCK_TYPE_J2M_WITH_SN, LOCK_TYPE_B3_WITH_SN, LOCK_REMOTE_AUTH_CLOSE } = locks;

export function LockActions({ lock, page }: { lock: HomeDetail; page: BaseComponent }) {
  const { lockSn, remoteAuth } = lock;
  // Converted once for each render and shared by the three buttons, so they open their screens
  // with the same data.
  const lockInfo = cardFromLock(lock);
  // Affects only the title, the icon and the wording of the popup; with or without video, the
  // button opens `remoteUnlockPrompt`.
  const hasVideo = lockSn.startsWith(LOCK_TYPE_J2M_WITH_SN);
  const unlockTitle = hasVideo ? '视频开锁' : '远程开锁';
  const unlock = () => {
    // The button can still be pressed while remote unlocking is turned off, so that the popup can
    // tell the user why nothing opens. With video it reads "视频开锁已禁用". Any other value of
    // `remoteAuth`, including a missing one, leads to the prompt.
    if (remoteAuth === LOCK_REMOTE_AUTH_CLOSE) {
      page.showWarnPopup({ content: `${unlockTitle}已禁用`, confirmBtnTxt: '确认' });
    } else {
      page.navigate('remoteUnlockPrompt', { lockInfo });
    }
  };
  return (
    <View style={styles.actions}>
      <Action
        title="用户"
        icon="accountOutline"
        onPress={() => page.navigate('userListPage', { lockInfo })}
      />
      <Action title={unlockTitle} icon={hasVideo ? 'videoOutline' : 'phone'} onPress={unlock} />
      <Action
        title="临时密码"
        icon="dialpad"
        disabled={lockSn.startsWith(LOCK_TYPE_B3_WITH_SN)}
        onPress={() => page.navigate('createTempPwdGuide', { lockInfo })}
      />
    </View>
  );
}

interface ActionProps {
  title: string;
  icon: IconName;
  disabled?: boolean;
  onPress: () => void;
}

function Action({ title, icon, disabled, onPress }: ActionProps) {
  // Two of the buttons leave out `disabled`, and undefined counts as enabled. A disabled button
  // gets the grey colour here as well as the lower opacity from the styles.
  const color = disabled ? COLOR.color_D0D0D0 : COLOR.COLOR_WHITE;
  return (
    <Touchable disabled={disabled} onPress={onPress} style={disabled && styles.disabled}>
      <Icon name={icon} size={32} color={color} />
      <Text style={[textStyles.detail, { color }]}>{title}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', justifyContent: 'space-around', paddingVertical: 16 },
  disabled: { opacity: 0.6 },
});
