import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { CardHomePageStore } from '../CardHomePageStore';

interface HomeHeaderProps {
  store: CardHomePageStore;
  onAdd: () => void;
}

/** Whose devices these are, and the way to more of them. */
export const HomeHeader = observer(function HomeHeader({ store, onAdd }: HomeHeaderProps) {
  return (
    <View>
      <View style={styles.row}>
        <Text
          role="heading"
          numberOfLines={1}
          ellipsizeMode="middle"
          style={[textStyles.heading, styles.greeting]}
        >
          {strings('cardHomePage.headerTitle', { nickname: store.userNickname })}
        </Text>
        <Touchable label={strings('cardHomePage.addDevice')} onPress={onAdd} style={styles.add}>
          <Icon name="plus" size={26} color={COLOR.COLOR_WHITE} />
        </Touchable>
      </View>
      {!store.isNetwork && (
        <View role="alert" style={styles.offline}>
          <Icon name="wifiOff" size={18} color={COLOR.COLOR_DA1111} />
          <Text style={[textStyles.detail, styles.warning]}>
            {strings('errorMessage.networkError')}
          </Text>
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14 },
  greeting: { flex: 1, color: COLOR.COLOR_WHITE },
  add: { borderRadius: 22, backgroundColor: 'rgba(255, 255, 255, 0.2)' },
  offline: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginBottom: 15,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 14,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  warning: { flex: 1 },
});
