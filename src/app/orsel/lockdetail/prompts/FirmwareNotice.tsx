import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { ScrollView, StyleSheet, View } from 'react-native';

interface FirmwareNoticeProps {
  version: LockVersion;
  close: () => void;
}

/** Announces a firmware update, which can be installed only in management mode. */
export function FirmwareNotice({ version, close }: FirmwareNoticeProps) {
  const { currentVersion, newVersion, descript } = version;
  const desc = descript ?? '';
  const title = strings('lockDetailPage.firmware_upgrade_title');
  return (
    <PopupCard label={title} onPressOutside={close}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
        <Text style={textStyles.body}>
          {strings('lockDetailPage.current_version_title', { version: currentVersion })}
        </Text>
        <Text style={textStyles.body}>
          {strings('lockDetailPage.latest_version_title', { version: newVersion })}
        </Text>
        {desc !== '' && (
          <Text style={textStyles.body}>
            {/* `update_content_title` indents only the first line, so the others are indented here. */}
            {strings('lockDetailPage.update_content_title', {
              desc: desc.replaceAll('\n', '\n '),
            })}
          </Text>
        )}
        <View style={styles.hint}>
          <Icon name="alertCircleOutline" size={20} color={COLOR.COLOR_F93030} />
          <Text style={[textStyles.detail, styles.hintText]}>
            {strings('lockDetailPage.please_operate_upgrade_title')}
          </Text>
        </View>
      </ScrollView>
      <View style={styles.button}>
        <Button title={strings('common.confirmTxt')} onPress={close} />
      </View>
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0 },
  content: { gap: 8, paddingHorizontal: 20, paddingTop: 20 },
  title: { textAlign: 'center' },
  hint: { flexDirection: 'row', gap: 6, marginTop: 4 },
  hintText: { flex: 1, color: COLOR.COLOR_F93030 },
  button: { padding: 20 },
});
