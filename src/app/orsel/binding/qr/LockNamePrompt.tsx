import { FormField } from '@components/FormField';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { renameDevice } from '@orsel/framework/devices/renameDevice';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

const LONGEST = 20;

/** Lets the user name a lock that has just become theirs, and then goes on to it in any case. */
export class NewLockName {
  private readonly popup: OverlaySlot;

  constructor(
    private readonly store: BasePageStore,
    private readonly lock: CardDeviceInfoModel,
    private readonly goOn: () => void,
  ) {
    this.popup = new OverlaySlot(store);
  }

  /** `usual`: what the lock is called when the user has no wish. */
  ask(usual: string): void {
    const name = usual.slice(0, LONGEST);
    const keepUsual = () => {
      this.popup.hide();
      return this.rename(name, this.end);
    };
    this.popup.show(
      <NamePopup usual={name} onCancel={keepUsual} onConfirm={this.take} />,
      keepUsual,
    );
  }

  private readonly take = (name: string) => {
    const { pageView } = this.store;
    if (CommonUtils.isEmpty(name.replace(/\s/g, ''))) {
      pageView.showHUDMessage('请输入设备名称');
    } else if (name.length > LONGEST) {
      pageView.showHUDMessage('设备名称最大支持20个字符');
    } else {
      return this.rename(name);
    }
  };

  /** Whoever doesn't wait for the name goes on too: here they could only give the lock another one. */
  private rename(name: string, onFailure?: () => void) {
    const { end } = this;
    const done = strings('done.saved', { name });
    return this.store.order(renameDevice(this.lock, name), {
      done,
      take: end,
      onFailure,
      onLeave: end,
    });
  }

  private readonly end = () => {
    this.popup.hide();
    this.goOn();
  };
}

interface NamePopupProps {
  usual: string;
  onCancel: () => unknown;
  onConfirm: (name: string) => unknown;
}

function NamePopup({ usual, onCancel, onConfirm }: NamePopupProps) {
  const [name, setName] = useState(usual);
  const title = '请输入自定义设备名称';
  return (
    <PopupCard label={title}>
      <View style={styles.content}>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
        <FormField placeholder={usual} value={name} onChange={setName} />
      </View>
      <PopupButtons
        buttons={[
          { title: strings('common.cancelTxt'), onPress: onCancel },
          {
            title: strings('common.confirmTxt'),
            color: COLOR.COLOR_2550F7,
            onPress: () => onConfirm(name),
          },
        ]}
      />
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 20, paddingTop: 24, paddingBottom: 20 },
  title: { textAlign: 'center' },
});
