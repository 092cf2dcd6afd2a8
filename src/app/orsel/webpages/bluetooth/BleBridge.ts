import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { ANDROID_12, requestBleConnectPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { ble } from '@platform/ble';
import { device } from '@platform/device';
import type { WebViewHandle } from '@platform/webView.types';
import { fieldsOf } from '../bridge/H5Message';
import { isPlatformPage } from '../bridge/platformPages';
import { BleConnector } from './BleConnector';
import {
  bluetoothDeniedError,
  bluetoothOffError,
  bluetoothUnsupportedError,
  requestError,
  toBleError,
} from './BleRequestError';
import { BleScan } from './BleScan';
import {
  characteristicFromParams,
  type Params,
  requireText,
  toPageCharacteristic,
  toPageDevice,
} from './pageFormat';

type PageView = Pick<WebViewHandle, 'url' | 'postMessage'>;

interface Action {
  /** Resolves to the data of the response, if there is any. */
  readonly run: (params: Params) => Promise<unknown>;
  /** Message for the page if the phone gives no reason. */
  readonly failure: string;
  /** Error code for the page if the phone gives none. -1 by default. */
  readonly code?: number;
}

export interface BleRequest {
  readonly action?: unknown;
  /** Chosen by the page, to match the response to its request. */
  readonly requestId?: unknown;
  readonly params?: unknown;
}

/**
 * Lets a web page use the phone's Bluetooth: one device at a time, and notifications from one characteristic.
 */
export class BleBridge {
  private static instance?: BleBridge;

  private webView: PageView | null = null;
  private readonly scan = new BleScan((device) =>
    this.sendEvent('deviceFound', { devices: [toPageDevice(device)] }),
  );
  private readonly connector = new BleConnector((deviceId, connected) =>
    this.sendEvent('connectionStateChange', { deviceId, connected }),
  );

  static getInstance(): BleBridge {
    BleBridge.instance ??= new BleBridge();
    return BleBridge.instance;
  }

  private constructor() {
    ble.onStateChange((state) => {
      const available = state === 'PoweredOn';
      this.sendEvent('stateChange', { available, discovering: available && this.scan.isRunning });
    });
  }

  private readonly actions: Readonly<Record<string, Action>> = {
    openBluetoothAdapter: { run: () => this.openAdapter(), failure: '打开蓝牙适配器失败' },
    getBluetoothAdapterState: {
      run: async () => ({
        available: (await ble.state()) === 'PoweredOn',
        discovering: this.scan.isRunning,
      }),
      failure: '获取蓝牙适配器状态失败',
      code: 10_000,
    },
    startBluetoothDevicesDiscovery: {
      run: (params) => this.scan.start(params.allowDuplicatesKey === true),
      failure: '开始扫描失败',
    },
    stopBluetoothDevicesDiscovery: { run: () => this.scan.stop(), failure: '停止扫描失败' },
    createBLEConnection: { run: (params) => this.connect(params), failure: '连接设备失败' },
    closeBLEConnection: { run: () => this.connector.disconnect(), failure: '断开连接失败' },
    getBLEDeviceServices: {
      run: async (params) => ({
        services: await this.connector.requireLink(params.deviceId).discover(),
      }),
      failure: '获取服务列表失败',
    },
    getBLEDeviceCharacteristics: {
      run: async (params) => {
        const link = this.connector.requireLink(params.deviceId);
        const found = await link.characteristicsOf(requireText(params, 'serviceId'));
        return { characteristics: found.map(toPageCharacteristic) };
      },
      failure: '获取特征值列表失败',
    },
    notifyBLECharacteristicValueChange: {
      run: (params) => this.listen(params),
      failure: '订阅特征值通知失败',
    },
    writeBLECharacteristicValue: {
      run: (params) =>
        this.connector
          .requireLink(params.deviceId)
          .write(characteristicFromParams(params), requireText(params, 'value')),
      failure: '写入特征值失败',
    },
    closeBluetoothAdapter: {
      run: async () => {
        await this.scan.stop();
        await this.connector.disconnect();
      },
      failure: '关闭蓝牙适配器失败',
    },
  };

  /** Sets the page that receives all further responses and events. */
  setWebViewRef(webView: PageView): void {
    this.webView = webView;
  }

  /** Never rejects. */
  async handleMessage({ action, requestId, params }: BleRequest): Promise<void> {
    const { webView } = this;
    const respond = (success: boolean, data: unknown, error: object | null) => {
      // If another page has opened in the meantime, it doesn't know this request.
      if (this.webView === webView) {
        this.send({ type: 'BLE_RESPONSE', requestId, success, data, error });
      }
    };
    // Unlike `actions[action]`, this doesn't find inherited names such as "constructor".
    const handler = Object.entries(this.actions).find(([name]) => name === action)?.[1];
    if (!handler) {
      respond(false, null, {
        code: -1,
        message: `Unknown action: ${stringOrUndefined(action) ?? typeof action}`,
      });
      return;
    }
    try {
      respond(true, (await handler.run(fieldsOf(params))) ?? {}, null);
    } catch (error) {
      Log_W('A Bluetooth request of a web page failed', action, error);
      respond(false, null, toBleError(error, handler.failure, handler.code));
    }
  }

  cleanup(): void {
    this.webView = null;
    this.scan.stop().catch((error) => Log_W('The scan could not be stopped', error));
    this.connector.abandon();
  }

  private async openAdapter() {
    if (isAndroid() && !(await requestBleConnectPermission())) {
      throw bluetoothDeniedError();
    }
    switch (await ble.state()) {
      case 'PoweredOff':
        throw bluetoothOffError('请开启蓝牙后重试');
      case 'Unsupported':
        throw bluetoothUnsupportedError();
      case 'Unauthorized':
        throw bluetoothDeniedError();
    }
    // Before Android 12, a scan without location services finds nothing and reports no error.
    if (isAndroid() && device.apiLevel < ANDROID_12 && !(await new SystemManager().gpsIsOpen())) {
      throw requestError('请开启定位服务后重试');
    }
  }

  private connect({ deviceId }: Params): Promise<void> {
    if (typeof deviceId !== 'string' || !deviceId) {
      throw requestError('deviceId 参数缺失');
    }
    return this.connector.connect(deviceId);
  }

  private async listen(params: Params) {
    const link = this.connector.requireLink(params.deviceId);
    const ids = characteristicFromParams(params);
    if (params.state === true) {
      const { deviceId } = link;
      await link.listen(ids, (value) =>
        this.sendEvent('dataReceived', { deviceId, ...ids, value }),
      );
    } else {
      // Throws if the characteristic doesn't exist.
      await link.findCharacteristic(ids);
      link.stopListening();
    }
  }

  private sendEvent(event: string, data: object) {
    this.send({ type: 'BLE_EVENT', event, data });
  }

  private send(message: object) {
    // The web view may show another site by now.
    if (this.webView && isPlatformPage(this.webView.url)) {
      this.webView.postMessage(JSON.stringify(message));
    } else {
      Log_W('A Bluetooth event could not be sent to a page');
    }
  }
}
