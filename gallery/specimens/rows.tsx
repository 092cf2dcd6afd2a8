import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { RadioButton } from '@components/RadioButton';
import { RadioGroup } from '@components/RadioGroup';
import { SwitchCell } from '@components/SwitchCell';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { Specimens } from '../Specimen';

const nothing = () => undefined;

/** Settings rows, and what else lists are made of. */
export const rows: Specimens = {
  'Settings rows': () => (
    <ScrollView style={styles.page}>
      <CellGroup>
        <NormalTextCell title="About the lock" showEntryIcon onClick={nothing} />
        <NormalTextCell
          title="Firmware"
          content="1.0.8"
          showNotice
          showEntryIcon
          onClick={nothing}
        />
        <NormalTextCell title="Serial number" content="TL0123456789ABCDEF0123456789" />
        <NormalTextCell
          title="Scheduled Disinfection Duration (min.)"
          content="120 minutes"
          showEntryIcon
          onClick={nothing}
        />
        <NormalTextCell
          title="Volume"
          subTitle="How loud the lock speaks"
          content="High"
          leftIcon={() => <Icon name="vibrate" color={COLOR.COLOR_2550F7} />}
          showEntryIcon
          onClick={nothing}
        />
      </CellGroup>
      <Switches />
    </ScrollView>
  ),
  'Radio buttons': () => (
    <RadioGroup selectedIndex={0}>
      <RadioButton value={0}>
        <Text style={textStyles.body}>现在</Text>
      </RadioButton>
      <RadioButton value={1}>
        <Text style={textStyles.body}>指定时间</Text>
        <Text style={textStyles.caption}>（以手机时区为准）</Text>
      </RadioButton>
      <RadioButton value={2} disabled>
        <Text style={textStyles.body}>Never</Text>
      </RadioButton>
    </RadioGroup>
  ),
  Users: () => (
    <ScrollView style={styles.page}>
      <CellGroup>
        <UserListCell title="Mia" onClick={nothing} />
        <UserListCell title="Noah" subTitle="(暂停使用)" onClick={nothing} />
        <UserListCell title="A very long name of somebody who comes to clean on Thursdays" />
      </CellGroup>
    </ScrollView>
  ),
};

function Switches() {
  const [sound, setSound] = useState(true);
  const [ajar, setAjar] = useState(false);
  return (
    <CellGroup title="Sound and display" note="The lock takes a change within two hours.">
      <SwitchCell
        title="Unlock sound"
        subTitle="Tells by a sound whether the door has opened"
        value={sound}
        onValueChange={setSound}
      />
      <SwitchCell title="Door ajar alarm" value={ajar} onValueChange={setAjar} />
      <SwitchCell title="Remote unlocking" value disabled onValueChange={nothing} />
    </CellGroup>
  );
}

const styles = StyleSheet.create({ page: { backgroundColor: COLOR.background } });
