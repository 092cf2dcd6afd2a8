import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { CellList } from '@components/CellList';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { RadioButton } from '@components/RadioButton';
import { RadioGroup } from '@components/RadioGroup';
import { SwitchCell } from '@components/SwitchCell';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Setting } from '@orsel/framework/Setting';
import {
  SettingOptionGroup,
  SettingPicker,
  SettingSwitch,
} from '@orsel/framework/widgets/SettingCells';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import type { Examples, Screen } from '../Example';

const noop = () => undefined;

export const rows: Examples = {
  'Settings rows': () => (
    <Page>
      <CellGroup>
        <NormalTextCell title="About the lock" showEntryIcon onClick={noop} />
        <NormalTextCell title="Firmware" content="1.0.8" showNotice showEntryIcon onClick={noop} />
        <NormalTextCell title="Key ring" remark="(Disabled)" subTitle="010F7E4ED53B912F" />
        <NormalTextCell title="Serial number" content="TL0123456789ABCDEF0123456789" />
        <NormalTextCell
          title="Scheduled Disinfection Duration (min.)"
          content="120 minutes"
          showEntryIcon
          onClick={noop}
        />
        <NormalTextCell
          title="Volume"
          subTitle="How loud the lock speaks"
          content="High"
          leftIcon={() => <Icon name="vibrate" color={COLOR.COLOR_2550F7} />}
          showEntryIcon
          onClick={noop}
        />
      </CellGroup>
      <Switches />
    </Page>
  ),
  'Settings of a device': (screen) => <DeviceSettings screen={screen} />,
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
    <Page>
      <CellGroup>
        <UserListCell title="Mia" onClick={noop} showEntryIcon />
        <UserListCell title="Noah" subTitle="(暂停使用)" onClick={noop} showEntryIcon />
        <UserListCell title="A very long name of somebody who comes to clean on Thursdays" />
      </CellGroup>
    </Page>
  ),
  'Choice among many users': () => <ManyUsers />,
};

function DeviceSettings({ screen }: { screen: Screen }) {
  const { store } = screen;
  const [{ sound, volume, night, rings }] = useState(() => {
    const respond = async (isAccepted: boolean) => {
      await new Promise((resolve) => setTimeout(resolve, 2000));
      return isAccepted;
    };
    const settings = {
      sound: new Setting<boolean>(store, { change: () => respond(true) }),
      night: new Setting<boolean>(store, { change: () => respond(false) }),
      rings: new Setting<number>(store, { change: () => respond(true) }),
      volume: new Setting<number>(store, { change: () => respond(true) }),
    };
    settings.sound.setConfirmed(true);
    settings.night.setConfirmed(false);
    settings.volume.setConfirmed(1);
    settings.rings.setConfirmed(0);
    return settings;
  });
  return (
    <Page>
      <CellGroup title="Sound">
        <SettingSwitch title="Key tones" setting={sound} />
        <SettingSwitch
          title="Silent at night"
          subTitle="From 10 p.m. to 6 a.m. the lock makes no sound, and its lights are dim."
          setting={night}
        />
        <SettingPicker
          title="Ringing"
          options={['Once', 'Twice', 'Until somebody comes'].map((title, value) => ({
            title,
            value,
          }))}
          setting={rings}
          screen={screen}
        />
      </CellGroup>
      <SettingOptionGroup
        title="Volume"
        options={['Low', 'Medium', 'High'].map((title, value) => ({ title, value }))}
        setting={volume}
      />
      <OptionGroup
        title="Language"
        note="Available after the lock has reported its current language."
        options={[
          { value: 'zh', title: '中文' },
          { value: 'en', title: 'English' },
        ]}
        selected={undefined}
        disabled
        onSelect={noop}
      />
    </Page>
  );
}

function ManyUsers() {
  const [chosen, setChosen] = useState('1');
  return (
    <Page fill footer={<Button title={strings('common.confirmTxt')} onPress={noop} />}>
      <CellList
        header={<Text style={textStyles.detail}>Whose fingerprint is it?</Text>}
        rows={Array.from({ length: 100 }, (_, index) => String(index))}
        keyOf={(id) => id}
        renderRow={(id) => (
          <UserListCell
            title={`Somebody ${id}`}
            detail="138****0001"
            checked={id === chosen}
            onClick={() => setChosen(id)}
          />
        )}
      />
    </Page>
  );
}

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
      <SwitchCell title="Remote unlocking" value disabled onValueChange={noop} />
    </CellGroup>
  );
}
