import { Icon } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { ProgressBar } from '@components/ProgressBar';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BleUpgrade } from './BleUpgrade';

interface TransferPopupProps {
  bleUpgrade: BleUpgrade;
  /** Called when the user has confirmed the result. */
  onEnd: () => void;
}

/** Shows the progress and the result of a firmware update over Bluetooth. */
export const TransferPopup = observer(function TransferPopup(props: TransferPopupProps) {
  const { bleUpgrade, onEnd } = props;
  if (bleUpgrade.phase === 'done') {
    return (
      <TransferResult
        icon={<Icon name="checkCircle" size={50} color={COLOR.COLOR_38A64F} />}
        title={strings('common.tipTxt')}
        text={strings('sanitizerInfoPage.firmwareUpgradeSuccessPopContent')}
        onEnd={onEnd}
      />
    );
  }
  if (bleUpgrade.phase === 'failed') {
    return (
      <TransferResult
        icon={<Icon name="closeCircle" size={50} color={COLOR.COLOR_DA1111} />}
        title={strings('sanitizerInfoPage.firmwareUpgradeFailedButtonTitle')}
        text={bleUpgrade.reason}
        onEnd={onEnd}
      />
    );
  }
  return <Progress bleUpgrade={bleUpgrade} />;
});

interface TransferResultProps {
  icon: ReactNode;
  title: string;
  text?: string;
  onEnd: () => void;
}

function TransferResult({ icon, title, text, onEnd }: TransferResultProps) {
  return (
    <PopupCard label={title}>
      <View style={[styles.content, styles.result]}>
        {icon}
        <Text style={textStyles.title}>{title}</Text>
        {text ? <Text style={[textStyles.body, styles.centred]}>{text}</Text> : null}
      </View>
      <PopupButtons buttons={[{ title: strings('common.confirmTxt'), onPress: onEnd }]} />
    </PopupCard>
  );
}

/** What the user must not do during the update. Every second part of a line is highlighted. */
const warnings = [
  ['firmwareUpgradingPopTip1', 'firmwareUpgradingPopTip1_2', 'firmwareUpgradingPopTip1_3'],
  ['firmwareUpgradingPopTip2', 'firmwareUpgradingPopTip2_2', 'firmwareUpgradingPopTip2_3'],
  [
    'firmwareUpgradingPopTip3',
    'firmwareUpgradingPopTip3_2',
    'firmwareUpgradingPopTip3_3',
    'firmwareUpgradingPopTip3_4',
    'firmwareUpgradingPopTip3_5',
  ],
] as const;

const Progress = observer(function Progress({ bleUpgrade }: { bleUpgrade: BleUpgrade }) {
  const { percent, isRestarting } = bleUpgrade;
  const title = strings('sanitizerInfoPage.firmwareUpgradingPopTitle');
  return (
    <PopupCard label={title} style={styles.frame}>
      <View style={styles.content}>
        <Text style={[textStyles.title, styles.centred]}>{title}</Text>
        {warnings.map((pieces) => (
          <Text key={pieces[0]} style={textStyles.body}>
            {pieces.map((piece, index) => (
              <Text key={piece} style={index % 2 === 1 && styles.highlighted}>
                {strings(`sanitizerInfoPage.${piece}`)}
              </Text>
            ))}
          </Text>
        ))}
        <LiveText style={[textStyles.detail, isRestarting && styles.highlighted]}>
          {isRestarting
            ? strings('sanitizerInfoPage.firmwareUpgradingPopTip5')
            : strings('sanitizerInfoPage.firmwareUpgradingPopTip4')}
        </LiveText>
        <ProgressBar label={title} done={percent / 100} />
        <Text style={[textStyles.detail, styles.centred]}>{percent}%</Text>
      </View>
    </PopupCard>
  );
});

const styles = StyleSheet.create({
  frame: { width: '80%' },
  content: { gap: 12, paddingHorizontal: 20, paddingVertical: 24 },
  result: { alignItems: 'center' },
  centred: { textAlign: 'center' },
  highlighted: { fontWeight: '600', color: COLOR.COLOR_DA1111 },
});
