/*
 * The popup's checkbox and the function that shows the popup share one choice. `confirmMonitoring`
 * holds it in a local variable, while `MonitorQuestion` displays its own copy from state and
 * reports each press through `onChange`. After the user confirms, the variable's latest value goes
 * to the `remoteOpt` screen.
 */
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { inChinese } from '@orsel/i18n/inChinese';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BaseComponent } from '../../BaseComponent';
import { confirm } from '../../dialogs/confirm';

/** Asks whether to watch the door, with or without sound. If the user confirms, opens the camera. */
export async function confirmMonitoring(
  page: BaseComponent,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  // Muted by default, so that people at the door don't hear the user by accident.
  let closeMicAndSpeaker = true;
  // Assigning this variable renders nothing, so the checkbox needs its own state to show the
  // change.
  const change = (isSilent: boolean) => {
    closeMicAndSpeaker = isSilent;
  };
  const isConfirmed = await confirm(page, {
    headerTitle: '视频监控',
    contentView: () => <MonitorQuestion isSilent={closeMicAndSpeaker} onChange={change} />,
    canBtnTxt: inChinese.cancel,
    confirmBtnTxt: '监控',
  });
  // The variable is read after the wait, so it includes presses made in the popup: one press gives
  // false, a second gives true again. Without a confirmation the choice is dropped, and the next
  // call starts muted.
  if (isConfirmed) {
    page.navigate('remoteOpt', { lockInfo, closeMicAndSpeaker });
  }
}

interface MonitorQuestionProps {
  isSilent: boolean;
  onChange: (isSilent: boolean) => void;
}

function MonitorQuestion({ isSilent, onChange }: MonitorQuestionProps) {
  // `isSilent` only sets the initial state. Later values of the prop don't move the checkbox.
  const [isChecked, setChecked] = useState(isSilent);
  const toggle = () => {
    // `isChecked` keeps its old value until the next render, so both calls negate it and get the
    // same result.
    setChecked(!isChecked);
    onChange(!isChecked);
  };
  return (
    <View style={styles.whole}>
      <Text style={[textStyles.body, styles.question]}>是否远程监控门前状态?</Text>
      <Touchable role="checkbox" checked={isChecked} onPress={toggle} style={styles.row}>
        <Icon
          name={isChecked ? 'checkboxMarked' : 'checkboxBlankOutline'}
          size={20}
          color={COLOR.COLOR_2550F7}
        />
        <Text style={textStyles.detail}>关闭麦克风和扬声器</Text>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { alignItems: 'center' },
  question: { textAlign: 'center' },
  row: { flexDirection: 'row', gap: 8 },
});
