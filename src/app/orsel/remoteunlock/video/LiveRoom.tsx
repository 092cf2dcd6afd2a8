import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { RoundAction, RoundActions } from '../RoundAction';
import type { DoorVideoStore } from './DoorVideoStore';
import { CallFoot, LiveDoor } from './LiveDoor';

interface LiveRoomProps {
  store: DoorVideoStore;
  /** Lies over the picture. */
  banner?: ReactNode;
  /** What one can do beside talking: first how to end it. */
  children: ReactNode;
}

/** One sees the door, and talks to whoever is there. */
export const LiveRoom = observer(function LiveRoom({ store, banner, children }: LiveRoomProps) {
  const { link, callTimer } = store;
  // The line keeps its height when there is nothing to say.
  const { secondsLeft } = callTimer;
  return (
    <Page
      backgroundColor={COLOR.COLOR_BLACK}
      footer={
        <>
          <RoundActions>
            <RoundAction
              icon={link.isMicrophoneOn ? 'microphoneOutline' : 'microphoneOff'}
              title={link.isMicrophoneOn ? '麦克风已开' : '麦克风已关'}
              color={COLOR.COLOR_4A4A4A}
              onPress={() => link.setMicrophone(!link.isMicrophoneOn)}
            />
            {children}
          </RoundActions>
          <Text style={[textStyles.detail, styles.time]}>
            {secondsLeft === undefined ? ' ' : `本次视频对讲剩余时长${secondsLeft}s`}
          </Text>
        </>
      }
    >
      <LiveDoor link={link} head={banner} foot={<CallFoot store={store} />} />
    </Page>
  );
});

const styles = StyleSheet.create({
  time: { textAlign: 'center', color: COLOR.COLOR_FFB700 },
});
