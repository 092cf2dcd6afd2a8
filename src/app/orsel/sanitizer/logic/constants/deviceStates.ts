import { DEVICE_ACCESSORY_TYPE } from '../DEVICE_ACCESSORY_TYPE';

/** Values in the status and the settings of a sanitizer. */
export const deviceStates = {
  DEVICE_ACCESSORY_TYPE,
  /**
   * Connection and power state combined. On the detail screen, `CONNECTED` means that the sanitizer is on and
   * connected over Bluetooth, and `POWER_ON` that it is on and connected through the cloud.
   */
  DEVICE_STATE: {
    NO_CONNECT: 0,
    CONNECTING: 1,
    CONNECTED: 2,
    POWER_OFF: 3,
    BOOTING: 4,
    SHUTTING_DOWN: 5,
    POWER_ON: 6,
  },
  /** Power state as reported by the sanitizer. */
  SYSTEM_STATE: { POWER_OFF: 0, BOOTING: 1, SHUTTING_DOWN: 2, POWER_ON: 3 },
  /** The accessory's connection. `NO_SERVICE`: connected to Wi-Fi, but not to the cloud. */
  NET_WORK_STATE: { NO_CONNECT: 0, NO_SERVICE: 1, CONNECTED: 2, CONNECTING: 3 },
  CHARGE_STATUS: {
    NO_CHARGING: 0,
    STANDARD_ADAPTER_CHARGING: 1,
    NON_STANDARD_ADAPTER_CHARGING: 2,
  },

  /** Epidemic prevention and purification. */
  DEVICE_WORK_MODE_FANGYI: 0,
  /** Air disinfection. */
  DEVICE_WORK_MODE_XIAODU: 1,
  /** Only measures the air. */
  DEVICE_WORK_MODE_JIANCE: 2,
  /** Haze removal. */
  DEVICE_WORK_MODE_CHUMAI: 4,
  // Modes of L5 models: standard, strong, long-lasting.
  DEVICE_L5_WORK_MODE_BIAOZHUN: 16,
  DEVICE_L5_WORK_MODE_QIANGLI: 17,
  DEVICE_L5_WORK_MODE_CHANGXIAO: 18,

  // Strength of the ion output
  IONIC_POWER_OFF: 0,
  IONIC_POWER_WEAK: 1,
  IONIC_POWER_NORMAL: 2,
  IONIC_POWER_STRONG: 3,

  /** Maximum number of scheduled power-on and power-off tasks. */
  SHUTDOWN_TASK_MAX_COUNT: 30,

  DEVICE_SCREEN_STATE_DARK: 0,
  DEVICE_SCREEN_STATE_LIGHT: 1,

  // The app doesn't use the following constants.
  TOF_STATE: { OPEN: 1, CLOSE: 0 },
  DEVICE_STATE_NO_CONNECT: 0,
  DEVICE_STATE_CONNECTTING: 1,
  DEVICE_STATE_CONNECTTED: 2,
  DARK_SUBJECT: 1,
  DEVICE_SCENE_ANTIEPIDEMIC: 0,
  DEVICE_SCENE_REMOVE_HAZE: 1,
  DEVICE_MODEL_AN_NIGHT: 0,
  DEVICE_MODEL_DAY: 1,
  DEVICE_IONIC_STATE_OFF: 0,
  DEVICE_IONIC_STATE_ON: 1,
} as const;
