import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { NewVersionCard } from '@orsel/framework/dialogs/NewVersionCard';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import type { BleUpgrade } from './BleUpgrade';
import type { FirmwareOffer } from './firmwareOffer';

interface OfferDialogProps {
  offer: FirmwareOffer;
  /** Undefined if the sanitizer downloads the firmware itself. */
  bleUpgrade?: BleUpgrade;
  onPress: () => Promise<unknown>;
  onClose: () => void;
}

/** Shows the release notes of new firmware, and a button to download or install it. */
export const OfferDialog = observer(function OfferDialog(props: OfferDialogProps) {
  const { offer, bleUpgrade, onPress, onClose } = props;
  const { current, next, released, releaseNotes } = offer;
  const estimatedTime = bleUpgrade?.estimatedTime;
  const details = [
    strings('sanitizerInfoPage.firmwareUpgradePopCurrentVersionTitle', { version: current }),
    strings('sanitizerInfoPage.firmwareUpgradePopNewVersionTitle', { version: next }),
    strings('sanitizerInfoPage.firmwareUpgradePopTime', { time: timestampToDate(released) }),
  ];
  return (
    <NewVersionCard
      title={strings('sanitizerInfoPage.firmwareUpgradePopTitle')}
      details={details}
      releaseNotesTitle={strings('sanitizerInfoPage.firmwareUpgradePopTip')}
      releaseNotes={releaseNotes}
      button={{ title: buttonTitle(bleUpgrade), onPress }}
      onClose={onClose}
    >
      {estimatedTime !== undefined && (
        <Text style={[textStyles.detail, styles.time]}>
          {strings('sanitizerInfoPage.firmwareUpgradePopEstimatedTime', { estimatedTime })}
        </Text>
      )}
    </NewVersionCard>
  );
});

/** "Download", "Continue updating" or "Update now". */
function buttonTitle(bleUpgrade: BleUpgrade | undefined): string {
  if (bleUpgrade?.phase === 'offered') {
    return strings('sanitizerInfoPage.firmwareUpgradePopConfirmButtonTitle3');
  }
  return bleUpgrade?.isResumed
    ? strings('sanitizerInfoPage.firmwareUpgradePopConfirmButtonTitle2')
    : strings('sanitizerInfoPage.firmwareUpgradePopConfirmButtonTitle');
}

const styles = StyleSheet.create({ time: { paddingTop: 12, paddingHorizontal: 20 } });
