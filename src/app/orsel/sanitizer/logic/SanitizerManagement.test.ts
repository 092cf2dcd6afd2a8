import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { sanitizerRow } from '@simulator/sample/devices';
import { sampleSanitizers } from '@simulator/sample/sanitizers';
import { BleConstant } from './BleConstant';
import { sanitizerManagement as managed } from './SanitizerManagement';

const { MANAGEMENT_MODE, MSG_TYPE, ACCESSORY_MSG_CMD } = BleConstant;
const minute = 60_000;
const card = new CardDeviceInfoModel(sanitizerRow(sampleSanitizers[1]));

const grant = (deviceId = card.extData.attach?.deviceId) =>
  managed.onReceiveAccessoryData({
    cmd: ACCESSORY_MSG_CMD.DEV_2_APP_REQUEST_SUCCESSFUL,
    value: '',
    deviceId,
    msgType: MSG_TYPE.MQTT,
  });

const accept = (msgType: number = MSG_TYPE.BLE) =>
  managed.onReceiveSanitizerData({
    cmd: BleConstant.CMD_GET_BIND_RANDOM_CODE_ACK,
    data: { retCode: 4610 },
    deviceId: card.macAddr,
    msgType,
  });

const heard = jest.fn();
AppEventBus.addListener('onReceiveAccessoryData', heard);
const asked = jest.fn();
AppEventBus.addListener('onShowSanitizerManageTimeOutPop', asked);

beforeEach(() => {
  jest.useFakeTimers();
  heard.mockClear();
  asked.mockClear();
  managed.deviceInfo = card;
});

afterEach(() => {
  managed.reset();
  jest.useRealTimers();
});

test('only its own accessory is heard, and grants the way through the cloud, which is none for Bluetooth', () => {
  grant('another');
  expect([managed.mode, heard.mock.calls]).toEqual([MANAGEMENT_MODE.NONE, []]);
  grant();
  expect(heard).toHaveBeenCalledTimes(1);
  accept(MSG_TYPE.MQTT);
  expect(managed.mode).toBe(MANAGEMENT_MODE.MQTT_MODE);

  // Out of its accessory it is reached over Bluetooth alone: so it gets new firmware, too.
  accept();
  managed.resetAccessory();
  expect(managed.mode).toBe(MANAGEMENT_MODE.BLE_MODE);
});

test('who only manages through the cloud is asked after five idle minutes, once', () => {
  grant();
  managed.startIdleTimer();
  jest.advanceTimersByTime(4 * minute);
  managed.startIdleTimer();
  jest.advanceTimersByTime(4 * minute);
  expect(asked).not.toHaveBeenCalled();
  jest.advanceTimersByTime(10 * minute);
  expect(asked).toHaveBeenCalledTimes(1);

  managed.startIdleTimer();
  accept();
  jest.advanceTimersByTime(10 * minute);
  expect(asked).toHaveBeenCalledTimes(1);
});
