/*
 * Draws the top of the home screen: the greeting, the button for adding a device and, below them,
 * at most one warning that the data may be out of date. The page store decides what shows;
 * `observer` redraws the header when observable state that it read while rendering changes. A
 * refresh gets a spinner only if the user didn't pull for it and it lasts longer than a moment.
 */
import { Icon, type IconName } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { CardHomePageStore } from '../CardHomePageStore';

interface HomeHeaderProps {
  store: CardHomePageStore;
  onAdd: () => void;
}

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
        {store.isRefreshing && !store.isPullRefreshing && <RefreshSpinner />}
        <Touchable label={strings('cardHomePage.addDevice')} onPress={onAdd} style={styles.add}>
          <Icon name="plus" size={26} color={COLOR.COLOR_WHITE} />
        </Touchable>
      </View>
      {staleDataWarning(store)}
    </View>
  );
});

/**
 * Being offline comes first and hides the failure of the list. That failure matters here only
 * while older devices are still on display; with an empty list the result is null. This is called
 * as a plain function, so its reads of the store belong to the render of the calling observer.
 */
export function staleDataWarning({ isNetwork, hasListFailed, deviceList }: CardHomePageStore) {
  if (!isNetwork) {
    return <Warning icon="wifiOff" text={strings('errorMessage.networkError')} />;
  }
  return hasListFailed && deviceList.length > 0 ? (
    <Warning icon="cloudOffOutline" text={strings('common.getDataFailPopContent')} />
  ) : null;
}

const Warning = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.warning}>
    <Icon name={icon} size={18} color={COLOR.COLOR_DA1111} />
    <LiveText style={[textStyles.detail, styles.warningText]}>{text}</LiveText>
  </View>
);

/** Prevents the spinner from flashing during short refreshes. */
const SPINNER_DELAY_MS = 1000;

function RefreshSpinner() {
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    // The header unmounts the spinner when the refresh ends. A refresh of 600 ms thus clears the
    // timer before it fires and shows nothing, while one of 3 s shows the spinner for about its
    // last 2 s.
    const timer = setTimeout(() => setSlow(true), SPINNER_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return isSlow && <ActivityIndicator color={COLOR.COLOR_WHITE} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14 },
  greeting: { flex: 1, color: COLOR.COLOR_WHITE },
  add: { borderRadius: 22, backgroundColor: 'rgba(255, 255, 255, 0.2)' },
  warning: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginBottom: 15,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 14,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  warningText: { flex: 1 },
});
