import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { OptionGroup } from '@components/OptionGroup';
import { SwitchCell } from '@components/SwitchCell';
import type { WheelPickerProps } from '@components/WheelPicker';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { Component, type ComponentProps } from 'react';
import { ActivityIndicator } from 'react-native';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';
import type { Setting } from '../Setting';
import { showWheelPicker } from './showWheelPicker';

type SettingSwitchProps = Omit<
  ComponentProps<typeof SwitchCell>,
  'value' | 'pending' | 'onValueChange'
> & { setting: Setting<boolean> };

/** A switch for a `Setting`: `<SettingSwitch title={…} setting={store.sound} />` */
export const SettingSwitch = observer(function SettingSwitch(props: SettingSwitchProps) {
  const { setting, disabled = false, leftIcon, ...row } = props;
  const { value, isPending, hasFailed, request: sendValue } = setting;
  return (
    <SwitchCell
      {...row}
      leftIcon={hasFailed ? failedIcon : leftIcon}
      disabled={disabled || value === undefined}
      value={value ?? false}
      pending={isPending}
      // `void`, because the switch ignores presses while a returned promise is pending.
      onValueChange={(newValue) => void sendValue(newValue)}
    />
  );
});

const failedIcon = () => <Icon name="alertCircleOutline" color={COLOR.COLOR_DA1111} />;

type Options<Value extends string | number | boolean> = ComponentProps<typeof OptionGroup<Value>>;

interface SettingOptionGroupProps<Value extends string | number | boolean>
  extends Pick<Options<Value>, 'title' | 'note' | 'options' | 'disabled'> {
  setting: Setting<Value>;
}

/** Radio buttons for a `Setting`. */
@observer
export class SettingOptionGroup<Value extends string | number | boolean> extends Component<
  SettingOptionGroupProps<Value>
> {
  override render() {
    const { setting, disabled = false, ...group } = this.props;
    const { value, isPending, request: sendValue } = setting;
    return (
      <OptionGroup<Value>
        {...group}
        disabled={disabled || value === undefined}
        selected={value}
        pending={isPending}
        onSelect={(newValue) => void sendValue(newValue)}
      />
    );
  }
}

interface SettingPickerProps<Value extends string | number | boolean>
  extends Pick<Options<Value>, 'options' | 'disabled'>,
    Pick<WheelPickerProps, 'cancelText' | 'confirmText'> {
  title: string;
  subTitle?: string;
  pickerTitle?: string;
  setting: Setting<Value>;
  screen: { overlays: ScreenOverlays };
}

/** A row that opens a picker for a `Setting`. Use it for many options, or to save space. */
@observer
export class SettingPicker<Value extends string | number | boolean> extends Component<
  SettingPickerProps<Value>
> {
  private readonly pick = async () => {
    const { screen, title, pickerTitle = title, options, setting } = this.props;
    const { cancelText, confirmText } = this.props;
    const indexes = await showWheelPicker(screen, {
      title: pickerTitle,
      wheels: [options.map((option) => option.title)],
      selected: [Math.max(this.selectedIndex, 0)],
      cancelText,
      confirmText,
    });
    const chosen = indexes && options[indexes[0] ?? 0];
    if (chosen) {
      setting.request(chosen.value);
    }
  };

  private get selectedIndex() {
    const { options, setting } = this.props;
    return options.findIndex(({ value }) => value === setting.value);
  }

  override render() {
    const { title, subTitle, options, disabled = false, setting } = this.props;
    const { value, isPending, hasFailed } = setting;
    return (
      <NormalTextCell
        title={title}
        subTitle={subTitle}
        leftIcon={hasFailed ? failedIcon : undefined}
        content={options[this.selectedIndex]?.title}
        rightIcon={() => isPending && <ActivityIndicator color={COLOR.COLOR_2550F7} />}
        showEntryIcon={!isPending}
        disabled={disabled || value === undefined}
        onClick={() => void this.pick()}
      />
    );
  }
}
