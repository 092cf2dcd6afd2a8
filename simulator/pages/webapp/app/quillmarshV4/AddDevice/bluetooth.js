// The phone's Bluetooth, which the app lends to pages.

const waiting = new Map();
const listeners = new Map();
let requests = 0;

/** Does one of the app's actions. Fails with the app's reason and its `type`. */
export function bluetooth(action, params = {}) {
  requests += 1;
  const requestId = requests;
  window.ReactNativeWebView?.postMessage(
    JSON.stringify({ type: 'BLE_ACTION', action, requestId, params }),
  );
  return new Promise((resolve, reject) => waiting.set(requestId, { resolve, reject }));
}

export const onBluetooth = (event, listener) => listeners.set(event, listener);

function hear({ data }) {
  const message = typeof data === 'string' ? JSON.parse(data) : {};
  if (message.type === 'BLE_EVENT') {
    listeners.get(message.event)?.(message.data);
  } else if (message.type === 'BLE_RESPONSE') {
    const { success, data: answer, error } = message;
    const { resolve, reject } = waiting.get(message.requestId) ?? {};
    waiting.delete(message.requestId);
    if (success) {
      resolve?.(answer);
    } else {
      reject?.(Object.assign(new Error(error.message), { type: error.type }));
    }
  }
}
document.addEventListener('message', hear);
window.addEventListener('message', hear);

const uuid = (short) => `0000${short}-0000-1000-8000-00805f9b34fb`;
const serviceId = uuid('fa00');

/** Finds the lock, connects, and gives the function that asks it something. Fails when that takes too long. */
export async function meet({ mac, name }) {
  await bluetooth('openBluetoothAdapter');
  const found = new Promise((resolve) => {
    onBluetooth('deviceFound', ({ devices: [device] }) => {
      if (device.deviceId === mac || device.name === name) {
        resolve(device.deviceId);
      }
    });
  });
  await bluetooth('startBluetoothDevicesDiscovery', { allowDuplicatesKey: false });
  const deviceId = await inTime(found, 30_000).finally(() =>
    bluetooth('stopBluetoothDevicesDiscovery'),
  );
  await inTime(bluetooth('createBLEConnection', { deviceId }), 10_000);
  await bluetooth('getBLEDeviceServices', { deviceId });
  const heard = { deviceId, serviceId, characteristicId: uuid('ea02'), state: true };
  await bluetooth('notifyBLECharacteristicValueChange', heard);
  return (command, fields) => inTime(talk(deviceId, command, fields), 5000);
}

/** A message is a command in one byte, and a JSON text. The answer's command is the next one. */
function talk(deviceId, command, fields = {}) {
  const answer = new Promise((resolve) => {
    onBluetooth('dataReceived', ({ value }) => {
      const [answered, ...bytes] = Uint8Array.from(atob(value), (char) => char.charCodeAt(0));
      if (answered === command + 1) {
        resolve(JSON.parse(new TextDecoder().decode(Uint8Array.from(bytes))));
      }
    });
  });
  const bytes = [command, ...new TextEncoder().encode(JSON.stringify(fields))];
  const value = btoa(String.fromCharCode(...bytes));
  const written = { deviceId, serviceId, characteristicId: uuid('ea01'), value };
  return bluetooth('writeBLECharacteristicValue', written).then(() => answer);
}

function inTime(work, milliseconds) {
  const late = new Promise((_, reject) => {
    setTimeout(() => reject(new Error('late')), milliseconds);
  });
  return Promise.race([work, late]);
}
