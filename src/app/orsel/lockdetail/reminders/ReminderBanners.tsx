import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { ServiceReminders } from './ServiceReminders';

/** Warnings about services that expire soon. */
export const ReminderBanners = observer(function ReminderBanners(props: {
  reminders: ServiceReminders;
}) {
  const { reminders } = props;
  return reminders.visible.map((reminder) => {
    const title = reminders.titleOf(reminder.type);
    return (
      title !== '' && (
        <View key={`${reminder.orderId}${reminder.begin}`} style={styles.banner}>
          <Touchable style={styles.text} onPress={() => reminders.renew(reminder)}>
            <Text style={[textStyles.detail, styles.white]}>您的{title}即将到期，请及时续费。</Text>
          </Touchable>
          <Touchable label={strings('common.closeTxt')} onPress={() => reminders.close(reminder)}>
            <Icon name="close" size={18} color={COLOR.COLOR_WHITE} />
          </Touchable>
        </View>
      )
    );
  });
});

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', alignItems: 'center', backgroundColor: COLOR.COLOR_DA1111 },
  text: { flex: 1, alignItems: 'flex-start', paddingLeft: 16, paddingVertical: 8 },
  white: { color: COLOR.COLOR_WHITE },
});
