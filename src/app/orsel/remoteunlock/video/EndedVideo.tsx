import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';
import { DoorNotice } from '../DoorNotice';
import type { DoorVideoStore, Ending } from './DoorVideoStore';

interface EndedVideoProps {
  store: DoorVideoStore;
  ending: Ending;
}

/** Shows why the video has ended. */
export function EndedVideo({ store, ending }: EndedVideoProps) {
  return (
    <DoorNotice
      icon="videoOffOutline"
      action={{
        icon: 'close',
        title: '关闭',
        color: COLOR.COLOR_4A4A4A,
        onPress: () => store.pageView.goBack(),
      }}
    >
      <Text style={[textStyles.title, styles.text]}>{ending.title}</Text>
      <Text style={[textStyles.body, styles.text]}>{`[${ending.reason ?? ''}]`}</Text>
    </DoorNotice>
  );
}

const styles = StyleSheet.create({
  text: { textAlign: 'center', color: COLOR.COLOR_WHITE },
});
