import type { IconName } from '@components/Icon';

/** State of the lock's Wi-Fi connection. */
export const NetworkState = {
  // Result codes of the lock
  CONNECTED: 0,
  JOINING: 1,
  NOT_FOUND: 100,
  REFUSED: 101,
  // Set by the app. NONE: no network is configured.
  NONE: 102,
  OFF: -1,
} as const;

interface NetworkLabel {
  readonly text: string;
  readonly icon: IconName;
}

const notConnected: NetworkLabel = { text: '未连接', icon: 'wifiRemove' };

const labels: Readonly<Record<number, NetworkLabel | undefined>> = {
  [NetworkState.CONNECTED]: { text: '已连接', icon: 'wifiCheck' },
  [NetworkState.JOINING]: { text: '正在连接', icon: 'wifi' },
  [NetworkState.NOT_FOUND]: { text: '未找到网络', icon: 'wifiAlert' },
  [NetworkState.REFUSED]: { text: '连接失败', icon: 'wifiCancel' },
  [NetworkState.OFF]: { text: '已关闭', icon: 'wifiOff' },
};

export const networkLabel = (state: number): NetworkLabel => labels[state] ?? notConnected;
