import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { RoundAction, RoundActions } from '../RoundAction';
import type { DoorVideoStore } from './DoorVideoStore';
import { CallFooter, LiveDoor } from './LiveDoor';

interface LiveVideoScreenProps {
  store: DoorVideoStore;
  /** Overlay at the top of the picture. */
  banner?: ReactNode;
  /** Buttons next to the one for the microphone. */
  children: ReactNode;
}

/** Live video with the buttons for talking to people at the door. */
export const LiveVideoScreen = observer(function LiveVideoScreen({
  store,
  banner,
  children,
}: LiveVideoScreenProps) {
  const { link, callTimer } = store;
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
            {
              // The space keeps the height of the line.
              secondsLeft === undefined ? ' ' : `本次视频对讲剩余时长${secondsLeft}s`
            }
          </Text>
        </>
      }
    >
      <LiveDoor link={link} header={banner} footer={<CallFooter store={store} />} />
    </Page>
  );
});

const styles = StyleSheet.create({
  time: { textAlign: 'center', color: COLOR.COLOR_FFB700 },
});
