import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { sanitizerRow } from '@simulator/sample/devices';
import { sampleSanitizers } from '@simulator/sample/sanitizers';
import { BleConstant } from './BleConstant';
import { sanitizerManagement as managed } from './SanitizerManagement';

const { MANAGEMENT_MODE, MSG_TYPE, ACCESSORY_MSG_CMD } = BleConstant;
const minute = 60_000;
const card = new CardDeviceInfoModel(sanitizerRow(sampleSanitizers[1]));

const grantRemoteAccess = (deviceId = card.extData.attach?.deviceId) =>
  managed.onReceiveAccessoryData({
    cmd: ACCESSORY_MSG_CMD.DEV_2_APP_REQUEST_SUCCESSFUL,
    value: '',
    deviceId,
    msgType: MSG_TYPE.MQTT,
  });

const acceptPhone = (msgType: number = MSG_TYPE.BLE) =>
  managed.onReceiveSanitizerData({
    cmd: BleConstant.CMD_GET_BIND_RANDOM_CODE_ACK,
    // The phone is already authenticated.
    data: { retCode: 4610 },
    deviceId: card.macAddr,
    msgType,
  });

const onAccessoryData = jest.fn();
AppEventBus.addListener('onReceiveAccessoryData', onAccessoryData);
const onIdleTimeout = jest.fn();
AppEventBus.addListener('onShowSanitizerManageTimeOutPop', onIdleTimeout);

beforeEach(() => {
  jest.useFakeTimers();
  onAccessoryData.mockClear();
  onIdleTimeout.mockClear();
  managed.deviceInfo = card;
});

afterEach(() => {
  managed.reset();
  jest.useRealTimers();
});

test('ignores messages from other accessories, and tells remote access and Bluetooth access apart', () => {
  grantRemoteAccess('another');
  expect([managed.mode, onAccessoryData.mock.calls]).toEqual([MANAGEMENT_MODE.NONE, []]);
  grantRemoteAccess();
  expect(onAccessoryData).toHaveBeenCalledTimes(1);
  // An answer through the cloud doesn't grant access over Bluetooth.
  acceptPhone(MSG_TYPE.MQTT);
  expect(managed.mode).toBe(MANAGEMENT_MODE.MQTT_MODE);

  acceptPhone();
  managed.resetAccessory();
  expect(managed.mode).toBe(MANAGEMENT_MODE.BLE_MODE);
});

test('asks a remote user once, after five idle minutes, whether to continue', () => {
  grantRemoteAccess();
  managed.startIdleTimer();
  jest.advanceTimersByTime(4 * minute);
  managed.startIdleTimer();
  jest.advanceTimersByTime(4 * minute);
  expect(onIdleTimeout).not.toHaveBeenCalled();
  jest.advanceTimersByTime(10 * minute);
  expect(onIdleTimeout).toHaveBeenCalledTimes(1);

  // Bluetooth access has no idle timeout.
  managed.startIdleTimer();
  acceptPhone();
  jest.advanceTimersByTime(10 * minute);
  expect(onIdleTimeout).toHaveBeenCalledTimes(1);
});
