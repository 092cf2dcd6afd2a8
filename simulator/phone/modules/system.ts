import { createDecipheriv, createHash, randomBytes } from 'node:crypto';
import { gzipSync } from 'node:zlib';
import type { SystemModuleContract } from '@platform/native/SystemModule';
import { location } from '../location';
import { openSystemPage } from '../openSystemPage';
import { nativeModule } from '../PhoneModule';

const privateFolder = '/app/private';

export const system = nativeModule<SystemModuleContract>('SystemModule', (world) => {
  const { phone, events } = world;

  function save(hex: string, path: string) {
    phone.files.write(path, Buffer.from(hex, 'hex'));
    return { filePath: path, filePathUri: `file://${path}` };
  }

  function packLog() {
    const fileName = `log-${world.clock.now()}.gz`;
    const filePath = `${privateFolder}/logs/${fileName}`;
    phone.files.write(filePath, gzipSync(phone.log.join('\n')));
    return { fileName, filePath, deletePath: filePath };
  }

  return {
    Log_I: (line) => phone.writeLog('I', line),
    Log_W: (line) => phone.writeLog('W', line),
    Log_D: (line) => phone.writeLog('D', line),
    initLogSDK: () => 0,
    createErrorLogFile: packLog,
    createErrorLogFileTestAccount: packLog,

    getDeviceId: () => phone.deviceId,
    setDeviceId(deviceId) {
      phone.deviceId = deviceId;
    },
    getProducer: () =>
      phone.properties.os === 'ios' ? phone.properties.model : phone.properties.manufacturer,
    getLastAccount: () => phone.lastAccount,
    getCurrentLocation: () =>
      phone.refusedPermissions.has('android.permission.ACCESS_FINE_LOCATION')
        ? { message: 'No location permission' }
        : { latitude: 31.2304, longitude: 121.4737 },

    SHA256: (text) => createHash('sha256').update(text, 'utf8').digest('hex'),
    generateRandomKey: (length) => randomBytes(length).toString('base64'),
    AESDecryptWithData(data, key) {
      const cipher = createDecipheriv('aes-128-ecb', Buffer.from(key, 'hex'), null);
      return cipher.setAutoPadding(false).update(data, 'hex', 'hex').toUpperCase();
    },

    saveFile: (hex, fileName, folder) => save(hex, `${privateFolder}/${folder}/${fileName}`),
    saveFileV2: (hex, fileName, folder) => save(hex, `${folder.replace(/\/$/, '')}/${fileName}`),
    checkFileExists(folder, fileName) {
      const filePath = `${privateFolder}/${folder}/${fileName}`;
      return { exists: phone.files.exists(filePath), filePath };
    },
    deleteFile: (path) => phone.files.remove(path),
    clearAppCache: () => phone.files.remove(privateFolder),

    openBrowser(url) {
      events.add({ kind: 'link', title: 'Opened in the browser', url });
    },
    openSms(text) {
      events.add({ kind: 'share', title: 'SMS draft', text });
    },
    shareFile(path) {
      events.add({ kind: 'share', title: 'Shared file', text: path });
    },
    shareText(text) {
      events.add({ kind: 'share', title: 'Shared text', text });
    },
    setString(text) {
      events.add({ kind: 'clipboard', title: 'Copied', text });
    },
    openHuaweiWallet: () => openSystemPage(world, 'Wallet'),
    openAppSettingView: () => openSystemPage(world, "The app's settings"),
    toBluetoothSettingPage: () => openSystemPage(world, 'Bluetooth settings'),
    gpsIsOpen: () => location(world).on,
    /** Simulates that the user turns location services on in the settings. */
    oenGpsView() {
      openSystemPage(world, 'Location settings');
      location(world).on = true;
      return true;
    },

    loadSoundPlay: () => undefined,
    playSound() {
      events.add({ kind: 'world', title: 'The phone rings' });
    },
    releaseSound: () => undefined,
    setKeepScreenOn: (isOn) => phone.setInUse('screen without sleep', isOn),
    enableSecureFlag: () => phone.setInUse('screen without capture', true),
    disableSecureFlag: () => phone.setInUse('screen without capture', false),

    startDesktopActivity() {
      phone.appState = 'background';
    },
    reloadApp() {
      events.add({ kind: 'app', title: 'The app restarts', app: 'restart' });
    },
    exitApp() {
      events.add({ kind: 'app', title: 'The app was closed', app: 'closed' });
    },
  };
});
