import { settings } from '../settings';

/** Marks of the app's QR codes and files, and where files are kept. */
export const formats = {
  /**
   * The general device QR code: fields joined by "$", the first of them the magic, the second the
   * version. Version 01 always adds a device; in version 02 the third field says what the code does.
   */
  GENERAL_QR_CODE_FORMAT: {
    MAGIC_NUM: 'MOVA',
    VERSION: { VERSION_1: '01', VERSION_2: '02' },
    QR_TYPE: { ADD_DEVICE: '01', RESET_ADMIN_PWD: '02' },
    /** First field of a reset code's deciphered data; the code and its expiry time follow. */
    RESET_ADMIN_PWD_CUSTOM_DATA_FLAG: { CODE: 'code' },
  },

  FILE_PATH: {
    SANITIZER: {
      UPGRADE_OTA_ZIP_PATH: '/Sanitizer/upgrade/zip/',
      UPGRADE_OTA_UNZIP_PATH: '/Sanitizer/upgrade/unzip/',
      UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH: '/Sanitizer/upgrade/multi_normal_unzip/',
      DESC_FILE_NAME: 'describe_file',
    },
  },

  SANITIZER_UPGRADE: {
    /** Any other type marks a package that holds a packed package. */
    PKG_TYPE: { NORMAL: 0 },
    FILE_TYPE: {
      OTA_DESC_FILE: -1,
      NEW_VKM_PKG: 0,
      EXTERNAL_FILE: 1,
      ION_PKG: 2,
      ZIP_PKG: 3,
      OLD_VKM_PKG: 4,
    },
  },

  /**
   * An encrypted avatar file: magic (4 bytes), version, algorithm, file type (1 byte each), zeros up
   * to the header's length, then the picture in AES-128-ECB. A file without the magic is a plain
   * picture.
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

  /** Character sets that the key service can sign a text in. */
  StandardCharsets: { UTF8: 'UTF-8', GBK: 'GBK' },

  FILE_PATH_TYPE: { DOCUMENT: 1, CACHE: 2 },
} as const;
