import { Button } from '@components/Button';
import { CloseButton } from '@components/CloseButton';
import { PopupCard } from '@components/PopupCard';
import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { AppUpgrade } from '@orsel/cloud/api/answers/account';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { getfilesize } from '@orsel/foundation/utils/StringUtils';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { ScrollView, StyleSheet, View } from 'react-native';
import { descriptionOf } from './appUpgrade';

interface UpgradeDialogProps {
  upgrade: AppUpgrade;
  /** For an upgrade that may wait. */
  onClose?: () => void;
  onUpgrade: () => void;
}

export function UpgradeDialog({ upgrade, onClose, onUpgrade }: UpgradeDialogProps) {
  const title = strings('common.appUpgradePopTitle');
  const closeButton = onClose && (
    <CloseButton label={strings('common.cancelTxt')} onPress={onClose} />
  );
  const facts = [
    strings('common.appUpgradePopCurrentVersionTitle', { version: device.appVersion }),
    strings('common.appUpgradePopNewVersionTitle', { version: upgrade.version }),
    strings('common.appUpgradePopTime', { time: timestampToDate(upgrade.ctime) }),
  ];
  if (isAndroid()) {
    const size = getfilesize(upgrade.size);
    facts.push(strings('common.appUpgradePopPackageSizeTitle', { size }));
  }
  return (
    <PopupCard label={title} dim={0.5} corner={closeButton} style={styles.frame}>
      <Text style={[textStyles.title, styles.title]}>{title}</Text>
      <View style={styles.facts}>
        {facts.map((fact) => (
          <Text key={fact} style={textStyles.detail}>
            {fact}
          </Text>
        ))}
      </View>
      <ScrollView style={styles.news} contentContainerStyle={styles.newsContent}>
        <Text style={[textStyles.detail, styles.newsTitle]}>
          {strings('common.appUpgradePopTip')}
        </Text>
        <Text style={textStyles.detail}>{descriptionOf(upgrade)}</Text>
      </ScrollView>
      <View style={styles.button}>
        <Button title={strings('common.appUpgradePopConfirmButtonTitle')} onPress={onUpgrade} />
      </View>
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  frame: { width: '70%', minWidth: 280, maxHeight: '70%' },
  title: { textAlign: 'center', paddingTop: 24, paddingHorizontal: 20 },
  facts: { paddingTop: 12, paddingHorizontal: 20, gap: 4 },
  news: { flexGrow: 0, marginTop: 16, marginHorizontal: 20, borderRadius: RADIUS },
  newsContent: { padding: 12, backgroundColor: COLOR.background },
  newsTitle: { fontWeight: '600', color: COLOR.COLOR_333333 },
  button: { padding: 20 },
});
