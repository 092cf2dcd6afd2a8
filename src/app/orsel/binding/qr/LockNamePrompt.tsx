/*
 * A popup asks for the name of a new lock, and the flow goes on only once the rename has ended.
 * Confirming checks the text first, so a refused name leaves the popup open for another try.
 * Cancelling or the back key closes the popup at once and saves the default name instead. Both
 * paths submit the change through the page's store and meet in one last step that hides the popup
 * and tells the caller.
 */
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

const MAX_LENGTH = 20;

/** Asks the user to name a new lock, then calls `onDone`. */
export class LockNamePrompt {
  private readonly popup: OverlaySlot;

  constructor(
    private readonly store: BasePageStore,
    private readonly lock: CardDeviceInfoModel,
    private readonly onDone: () => void,
  ) {
    this.popup = new OverlaySlot(store);
  }

  /** `defaultName`: saved if the user presses "Cancel" or the back key. */
  show(defaultName: string): void {
    // Cancelling skips the checks in `submit`, so the limit is applied here. A default of 25
    // characters is cut to its first 20.
    const name = defaultName.slice(0, MAX_LENGTH);
    const saveDefaultName = () => {
      this.popup.hide();
      // The popup is already gone, so the user can't try again. Passing `finish` as the failure
      // handler lets the flow continue with the lock not renamed.
      return this.rename(name, this.finish);
    };
    this.popup.show(
      <NamePopup defaultName={name} onCancel={saveDefaultName} onConfirm={this.submit} />,
      saveDefaultName,
    );
  }

  private readonly submit = (name: string) => {
    const { pageView } = this.store;
    // Whitespace is removed only for this check, so three spaces count as empty. The name itself
    // keeps its spaces, and they count towards the limit.
    if (CommonUtils.isEmpty(name.replace(/\s/g, ''))) {
      pageView.showHUDMessage('请输入设备名称');
    } else if (name.length > MAX_LENGTH) {
      pageView.showHUDMessage('设备名称最大支持20个字符');
    } else {
      // Without a failure handler, the popup isn't hidden after an error, and the typed name stays
      // there.
      return this.rename(name);
    }
  };

  private rename(name: string, onFailure?: () => void) {
    const { finish } = this;
    const successMessage = strings('done.saved', { name });
    return this.store.submitChange(renameDevice(this.lock, name), {
      messageIfUserLeft: successMessage,
      onSuccess: finish,
      onFailure,
      onDismiss: finish,
    });
  }

  /**
   * An arrow function, because it is passed on as a bare callback and still needs `this`.
   */
  private readonly finish = () => {
    this.popup.hide();
    this.onDone();
  };
}

interface NamePopupProps {
  defaultName: string;
  onCancel: () => unknown;
  onConfirm: (name: string) => unknown;
}

function NamePopup({ defaultName, onCancel, onConfirm }: NamePopupProps) {
  // Clearing the field shows `defaultName` as the placeholder, but the state is then empty.
  // Confirming is refused in that case and doesn't fall back to the default.
  const [name, setName] = useState(defaultName);
  const title = '请输入自定义设备名称';
  return (
    <PopupCard label={title}>
      <View style={styles.content}>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
        <FormField placeholder={defaultName} value={name} onChange={setName} />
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
