import { settings } from '../settings';

/** Formats of QR codes and files, and file paths. */
export const formats = {
  /**
   * QR code of a device: fields separated by "$". The first is the magic number, the second the version.
   * Version 01 always adds a device. In version 02, the third field is the `QR_TYPE`.
   */
  GENERAL_QR_CODE_FORMAT: {
    MAGIC_NUM: 'MOVA',
    VERSION: { VERSION_1: '01', VERSION_2: '02' },
    QR_TYPE: { ADD_DEVICE: '01', RESET_ADMIN_PWD: '02' },
    /** The decrypted data of a `RESET_ADMIN_PWD` code begins with this word. */
    RESET_ADMIN_PWD_CUSTOM_DATA_FLAG: { CODE: 'code' },
  },

  /** Paths below the documents folder. */
  FILE_PATH: {
    SANITIZER: {
      UPGRADE_OTA_ZIP_PATH: '/Sanitizer/upgrade/zip/',
      UPGRADE_OTA_UNZIP_PATH: '/Sanitizer/upgrade/unzip/',
      /** Folder of the inner package, which `PKG_TYPE` explains. */
      UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH: '/Sanitizer/upgrade/multi_normal_unzip/',
      DESC_FILE_NAME: 'describe_file',
    },
  },

  SANITIZER_UPGRADE: {
    /**
     * NORMAL: the package contains only the new version. Packages of all other types contain an intermediate
     * version for old sanitizers, and the new version in an inner package.
     */
    PKG_TYPE: { NORMAL: 0 },
    /** VKM: the sanitizer's main firmware, unrelated to VKM locks. ION: the firmware of its ion generator. */
    FILE_TYPE: {
      OTA_DESC_FILE: -1,
      NEW_VKM_PKG: 0,
      EXTERNAL_FILE: 1,
      ION_PKG: 2,
      ZIP_PKG: 3,
      OLD_VKM_PKG: 4, // the intermediate version
    },
  },

  /**
   * Encrypted avatar file: magic number (4 bytes), version, algorithm and file type (1 byte each), zeros up
   * to `FILE_HEADER_LENGTH`, then the image in AES-128-ECB. A file without the magic number is a plain image.
   */
  FILE_ENCRYPT: {
    USER_AVATAR_MAX_LENGTH: 5 * 1024 * 1024,
    FILE_PATH: {
      ENC_PATH: 'encFile',
      DEC_PATH: 'decFile',
      THEME_ENC_PATH: 'encTheme/',
      THEME_DEC_PATH: 'decTheme/',
    },
    FILE_HEADER: {
      FILE_HEADER_LENGTH: 16,
      FILE_MAGIC: { LUTP: 'LUTP' },
      VERSION: { V1: 1 },
      ALGORITHM: { AES: 1 },
      FILE_TYPE: { USER_AVATAR: 1 },
      ENCRYPT_AES_KEY: { USER_AVATAR_ENCRYPT_AES_KEY: settings.avatarKey },
    },
  },

  /** Encodings in which the key service can sign a text. */
  StandardCharsets: { UTF8: 'UTF-8', GBK: 'GBK' },

  FILE_PATH_TYPE: { DOCUMENT: 1, CACHE: 2 },
} as const;
