import { facility, reactModule } from '../NativeModuleMock';

/**
 * @react-native-community/netinfo: ios/RNCNetInfo.mm and android/…/ConnectivityReceiver.java. Only Android
 * knows whether the network leads anywhere; for an iPhone the package itself finds out.
 */
export const connectivity = reactModule('RNCNetInfo', (phone) => {
  const state = ({ isConnected }: { isConnected: boolean }) => ({
    type: isConnected ? 'wifi' : 'none',
    isConnected,
    details: {},
    ...(phone.os === 'android' ? { isInternetReachable: isConnected } : {}),
  });
  const { fetch, addListener } = facility(phone, 'Connectivity');
  addListener('change', (now) => phone.emit('netInfo.networkStatusDidChange', state(now)));
  return { getCurrentState: async () => state(await fetch()) };
});
