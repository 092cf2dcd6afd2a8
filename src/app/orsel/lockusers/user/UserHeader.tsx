import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { type LockUserView, lockUserView } from '@orsel/framework/lock/lockUserView';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

const labels: Readonly<Record<LockUserView['state'], StringKey | undefined>> = {
  active: undefined,
  paused: 'lockUserDetailPage.pauseUsingTitle',
  resuming: 'lockUserDetailPage.resumeUsingWaitingTitle',
  pausing: 'lockUserDetailPage.pauseUsingWaitingTitle',
  renaming: 'lockUserDetailPage.modifyUserWaitingTitle1',
};

export function UserHeader({ user }: { user: LockUserRow }) {
  const { title, nameOnLock, avatar, state } = lockUserView(user);
  const label = labels[state];
  return (
    <View style={styles.head}>
      <Avatar avatar={avatar} avatarStyle={styles.avatar} />
      <View style={styles.texts}>
        <Text role="heading" style={textStyles.title}>
          {title} {label && <Text style={styles.label}>{strings(label)}</Text>}
        </Text>
        {nameOnLock !== undefined && (
          <Text style={textStyles.detail}>
            {strings('lockUserDetailPage.userNameTitle', { name: nameOnLock })}
          </Text>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16 },
  avatar: { width: 64, height: 64, borderRadius: 32 },
  texts: { flex: 1, gap: 2 },
  label: { color: COLOR.COLOR_DA1111 },
});
