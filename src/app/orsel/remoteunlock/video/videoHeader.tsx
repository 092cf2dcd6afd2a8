import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { darkHeader } from '../darkHeader';
import type { DoorVideoStore } from './DoorVideoStore';
import { voiceOf } from './voices';

export const videoHeader = (store: DoorVideoStore): StackNavigationOptions => ({
  ...darkHeader,
  title: store.card.name,
  headerLeft: () => <LeaveButton store={store} />,
  headerRight: () => <VoiceButton store={store} />,
});

interface ButtonProps {
  store: DoorVideoStore;
}

const LeaveButton = observer(function LeaveButton({ store }: ButtonProps) {
  return store.isInCall ? null : (
    <HeaderBackButton color={COLOR.COLOR_WHITE} onPress={() => store.pageView.goBack()} />
  );
});

/** Shows the current voice effect and lets the user change it. */
const VoiceButton = observer(function VoiceButton({ store }: ButtonProps) {
  const { icon, title } = voiceOf(store.link.pitch);
  return (
    <Touchable label={title} onPress={store.chooseVoice} style={styles.voice}>
      <Icon name={icon} color={COLOR.COLOR_WHITE} />
    </Touchable>
  );
});

const styles = StyleSheet.create({
  voice: { borderRadius: 22, borderWidth: 1, borderColor: COLOR.COLOR_WHITE },
});
