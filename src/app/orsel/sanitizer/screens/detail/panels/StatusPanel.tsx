/*
 * Renders one row that follows the connection state: its text, an accessory icon, readings, and
 * controls. The container's flags decide what the device type can show, while the store decides
 * what applies at the moment. The power button and the reconnect link lead back into the store's
 * connection, whose new state then changes what the row shows. While the connection is being set
 * up or the sanitizer is starting or stopping, a spinner appears.
 */
import { CacheImage } from '@components/CacheImage';
import { Icon } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { BleConstant as ble } from '../../../logic/BleConstant';
import type { ContainerProps } from '../ContainerProps';
import type { SanitizerDetailPageStore } from '../SanitizerDetailPageStore';
import { togglePower } from '../togglePower';
import { BatteryCell, IonCell, Pm25Cell } from './statusCells';

const { NO_CONNECT, CONNECTING, CONNECTED, POWER_OFF, BOOTING, SHUTTING_DOWN, POWER_ON } =
  ble.DEVICE_STATE;

/**
 * Keyed by the numeric device state. A state without an entry gives no key, and the title then
 * stays empty, since `strings` is only called with a key.
 */
const stateTextKeys: Readonly<Record<number, StringKey>> = {
  [NO_CONNECT]: 'sanitizerDeviceDetailPage.connectStatusNotConnected',
  [CONNECTING]: 'sanitizerDeviceDetailPage.connectStatusConnecting',
  [CONNECTED]: 'sanitizerDeviceDetailPage.connectStatusConnected',
  [POWER_OFF]: 'sanitizerDeviceDetailPage.connectStatusPowerOff',
  [BOOTING]: 'sanitizerDeviceDetailPage.connectStatusBooting',
  [SHUTTING_DOWN]: 'sanitizerDeviceDetailPage.connectStatusShuttingDown',
  [POWER_ON]: 'sanitizerDeviceDetailPage.connectStatusPowerOn',
};

/** The connection state of the sanitizer and some of its readings, with a power or reconnect button. */
export const StatusPanel = observer(function StatusPanel({ store, container }: ContainerProps) {
  // The cells depend on `liveStatus`, the accessory icon on `deviceStatus`. Without `liveStatus`,
  // the ion and PM2.5 cells stay and show a placeholder, whereas the battery cell is left out
  // altogether.
  const { liveStatus, connection, deviceStatus } = store;
  const { state } = connection;
  const { AccessorySceneIcon: accessoryIcon, ConnectState, ConnectControl } = container;
  const textKey = stateTextKeys[state];
  // Tells whether there is a connection, not whether the sanitizer is on. In `POWER_OFF`,
  // `BOOTING` and `SHUTTING_DOWN` it is true as well, so the accessory icon stays in its selected
  // form in those states.
  const isConnected = state !== NO_CONNECT && state !== CONNECTING;
  return (
    <View style={styles.card}>
      {ConnectState && (
        <LiveText style={[textStyles.title, styles.state]}>{textKey && strings(textKey)}</LiveText>
      )}
      {container.IonicStrength && <IonCell status={liveStatus} />}
      {accessoryIcon && !!deviceStatus?.accessory && (
        <CacheImage
          source={{ uri: isConnected ? accessoryIcon.Selected : accessoryIcon.Unselected }}
          resizeMode="contain"
          style={styles.accessoryIcon}
        />
      )}
      {container.PM2_5Detection && <Pm25Cell status={liveStatus} />}
      {ConnectControl && (connection.isLive || state === POWER_OFF) && (
        <PowerButton store={store} />
      )}
      {container.BatteryIcon && liveStatus && <BatteryCell status={liveStatus} />}
      {state === NO_CONNECT && (
        <Touchable style={styles.reconnect} onPress={connection.open}>
          <Text style={[textStyles.title, styles.blue]}>
            {strings('sanitizerDeviceDetailPage.connectStatusTryConnect')}
          </Text>
        </Touchable>
      )}
      {[CONNECTING, BOOTING, SHUTTING_DOWN].some((busy) => busy === state) && (
        <ActivityIndicator color={COLOR.COLOR_2550F7} style={styles.busy} />
      )}
    </View>
  );
});

/** Only visible while the sanitizer is on or off, not while it is connecting, for example. */
function PowerButton({ store }: { store: SanitizerDetailPageStore }) {
  // `StatusPanel` renders this button only if the connection is live or the state is `POWER_OFF`,
  // so false means "turned off" here, not "disconnected". A condition added there for another
  // state would show that state as an unchecked switch.
  const { isLive: isOn } = store.connection;
  return (
    <Touchable
      role="switch"
      checked={isOn}
      label={strings('sanitizerDeviceDetailPage.powerKeyTitle')}
      onPress={() => togglePower(store)}
      style={[styles.power, isOn && styles.on]}
    >
      <Icon name="power" color={isOn ? COLOR.COLOR_WHITE : COLOR.COLOR_2550F7} />
    </Touchable>
  );
}

/**
 * The minimum height of 72 less twice the padding of 12 leaves 48, enough for the spinner of 44.
 * The card therefore doesn't grow when the spinner appears.
 */
const styles = StyleSheet.create({
  card: {
    ...wideCardStyle,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  state: { flexGrow: 1, flexShrink: 1 },
  accessoryIcon: { width: 32, height: 32 },
  power: { width: 44, borderRadius: 22, backgroundColor: COLOR.COLOR_E7E9F1 },
  on: { backgroundColor: COLOR.COLOR_2550F7 },
  reconnect: { paddingHorizontal: 4 },
  blue: { color: COLOR.COLOR_2550F7 },
  busy: { width: 44, height: 44 },
});
