import { facility, reactModule } from '../NativeModuleMock';

/**
 * Mocks @react-native-community/netinfo (ios/RNCNetInfo.mm, android/…/ConnectivityReceiver.java). Only
 * Android reports whether the internet is reachable. On iOS the package sends a request to find out.
 */
export const connectivity = reactModule('RNCNetInfo', (phone) => {
  const toNetInfoState = ({ isConnected }: { isConnected: boolean }) => ({
    type: isConnected ? 'wifi' : 'none',
    isConnected,
    details: {},
    ...(phone.os === 'android' ? { isInternetReachable: isConnected } : {}),
  });
  const { fetch, addListener } = facility(phone, 'Connectivity');
  addListener('change', (change) =>
    phone.emit('netInfo.networkStatusDidChange', toNetInfoState(change)),
  );
  return { getCurrentState: async () => toNetInfoState(await fetch()) };
});
