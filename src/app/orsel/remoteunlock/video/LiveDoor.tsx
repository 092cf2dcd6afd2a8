import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isSmallScreen } from '@orsel/foundation/screen/ScreenUtils';
import { PX2DP_H } from '@orsel/foundation/screen/scaling';
import { millisecondToTime as formatSeconds } from '@orsel/foundation/utils/DateTimeUtils';
import { RemoteVideoView } from '@platform/video';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DoorVideoStore } from './DoorVideoStore';
import { LOCK_PARTICIPANT_ID, type VideoLink } from './VideoLink';

/** Height divided by width: the locks film in portrait format. */
const RATIO = 1.67;

const DISCONNECTED = '连接已断开！';

interface LiveDoorProps {
  link: VideoLink;
  /** Overlay at the top of the picture. */
  header?: ReactNode;
  /** Overlay at the bottom of the picture. */
  footer: ReactNode;
}

/** Live picture from the lock's camera. */
export const LiveDoor = observer(function LiveDoor({ link, header, footer }: LiveDoorProps) {
  const height = PX2DP_H(isSmallScreen() ? 300 : 411);
  return (
    <View style={[styles.frame, { height, width: height / RATIO }]}>
      <RemoteVideoView userId={LOCK_PARTICIPANT_ID} style={StyleSheet.absoluteFill} />
      <View style={styles.head}>
        {header}
        {link.isReconnecting && <OverlayLabel>{DISCONNECTED}</OverlayLabel>}
      </View>
      <View style={styles.foot}>{footer}</View>
    </View>
  );
});

export function OverlayLabel({ children }: { children: string }) {
  return (
    <View style={styles.label}>
      <Text style={[textStyles.detail, styles.text]}>{children}</Text>
    </View>
  );
}

/** Speaker switch and duration of the call. */
export const CallFooter = observer(function CallFooter({ store }: { store: DoorVideoStore }) {
  const { link, callTimer } = store;
  return (
    <>
      <Touchable
        role="switch"
        checked={link.isSoundOn}
        label="扬声器"
        onPress={() => link.setSound(!link.isSoundOn)}
        style={styles.sound}
      >
        <Icon name={link.isSoundOn ? 'volumeHigh' : 'volumeOff'} color={COLOR.COLOR_WHITE} />
      </Touchable>
      <OverlayLabel>{formatSeconds(callTimer.seconds)}</OverlayLabel>
    </>
  );
});

const shade = 'rgba(0, 0, 0, 0.6)';

const styles = StyleSheet.create({
  frame: {
    alignSelf: 'center',
    overflow: 'hidden',
    borderRadius: 12,
    justifyContent: 'space-between',
    backgroundColor: COLOR.COLOR_333333,
  },
  head: { padding: 8, gap: 8, alignItems: 'center' },
  foot: {
    padding: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  label: { borderRadius: 16, paddingVertical: 6, paddingHorizontal: 12, backgroundColor: shade },
  text: { color: COLOR.COLOR_WHITE, fontVariant: ['tabular-nums'], textAlign: 'center' },
  sound: { borderRadius: 22, backgroundColor: shade },
});
