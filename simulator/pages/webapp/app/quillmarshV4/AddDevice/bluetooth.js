// Bluetooth for web pages. The app runs the actions and forwards the events.

const pendingRequests = new Map();
const listeners = new Map();
let lastRequestId = 0;

/** Asks the app to run an action. Errors have a `type`, such as "permission_denied". */
export function runBluetoothAction(action, params = {}) {
  lastRequestId += 1;
  const requestId = lastRequestId;
  window.ReactNativeWebView?.postMessage(
    JSON.stringify({ type: 'BLE_ACTION', action, requestId, params }),
  );
  return new Promise((resolve, reject) => pendingRequests.set(requestId, { resolve, reject }));
}

export const onBluetoothEvent = (event, listener) => listeners.set(event, listener);

function handleMessage({ data }) {
  const message = typeof data === 'string' ? JSON.parse(data) : {};
  if (message.type === 'BLE_EVENT') {
    listeners.get(message.event)?.(message.data);
  } else if (message.type === 'BLE_RESPONSE') {
    const { success, data: result, error } = message;
    const { resolve, reject } = pendingRequests.get(message.requestId) ?? {};
    pendingRequests.delete(message.requestId);
    if (success) {
      resolve?.(result);
    } else {
      reject?.(Object.assign(new Error(error.message), { type: error.type }));
    }
  }
}
document.addEventListener('message', handleMessage);
window.addEventListener('message', handleMessage);

const toUuid = (shortId) => `0000${shortId}-0000-1000-8000-00805f9b34fb`;
const serviceId = toUuid('fa00');

/** Finds the lock and connects to it. Resolves with a function that sends a command and returns the answer. */
export async function connectToLock({ mac, name }) {
  await runBluetoothAction('openBluetoothAdapter');
  const found = new Promise((resolve) => {
    onBluetoothEvent('deviceFound', ({ devices: [device] }) => {
      // On iOS, `deviceId` isn't the MAC address.
      if (device.deviceId === mac || device.name === name) {
        resolve(device.deviceId);
      }
    });
  });
  await runBluetoothAction('startBluetoothDevicesDiscovery', { allowDuplicatesKey: false });
  const deviceId = await withTimeout(found, 30_000).finally(() =>
    runBluetoothAction('stopBluetoothDevicesDiscovery'),
  );
  await withTimeout(runBluetoothAction('createBLEConnection', { deviceId }), 10_000);
  // The phone can only use characteristics of services that it has discovered.
  await runBluetoothAction('getBLEDeviceServices', { deviceId });
  const notification = { deviceId, serviceId, characteristicId: toUuid('ea02'), state: true };
  await runBluetoothAction('notifyBLECharacteristicValueChange', notification);
  return (command, fields) => withTimeout(sendCommand(deviceId, command, fields), 5000);
}

/** A message is one byte for the command, followed by JSON. The lock answers with `command + 1`. */
function sendCommand(deviceId, command, fields = {}) {
  const answer = new Promise((resolve) => {
    onBluetoothEvent('dataReceived', ({ value }) => {
      const [answerCommand, ...bytes] = Uint8Array.from(atob(value), (char) => char.charCodeAt(0));
      if (answerCommand === command + 1) {
        resolve(JSON.parse(new TextDecoder().decode(Uint8Array.from(bytes))));
      }
    });
  });
  const bytes = [command, ...new TextEncoder().encode(JSON.stringify(fields))];
  const value = btoa(String.fromCharCode(...bytes));
  const message = { deviceId, serviceId, characteristicId: toUuid('ea01'), value };
  return runBluetoothAction('writeBLECharacteristicValue', message).then(() => answer);
}

function withTimeout(promise, milliseconds) {
  const timeout = new Promise((_, reject) => {
    setTimeout(() => reject(new Error('late')), milliseconds);
  });
  return Promise.race([promise, timeout]);
}
