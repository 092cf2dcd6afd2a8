import { HTTPClient, type Upload } from '../rest/HTTPClient';
import type { Headers } from '../rest/httpHeader';
import { createApi } from './createApi';
import { generalLockCalls, voiceUpload } from './generalLockCalls';
import type { UploadedVoice } from './responses/generalLock';
import { themeCalls } from './themeCalls';

/** General locks: remote operations, records, door monitoring, themes and voice messages. */
export const GENERAL_LOCK_API = {
  ...createApi({ ...generalLockCalls, ...themeCalls }),

  /** The headers {chkval, md5, v, sessionId} authenticate the file. */
  UPLOAD_VOICE_MSG_FILE(upload: Upload, headers: Headers) {
    const formData = { sampleRate: '22050', bitRate: '32', channels: '1', ...upload.formData };
    return HTTPClient.HTTPClientInstance().uploadFile<UploadedVoice>(
      voiceUpload.path,
      { ...upload, formData },
      headers,
    );
  },

  /**
   * Sends a web page's request. Accepts only paths, so that the page can't reach other hosts. Rejects
   * anything else with the status 9999, as if there were no response.
   */
  async GENERAL_LOCK_SSL_REQUEST(path: string, method: string, body: unknown, headers: Headers) {
    return path.startsWith('/')
      ? HTTPClient.HTTPClientInstance().H5Request(path, method, body, headers)
      : Promise.reject({ status: 9999 });
  },
};
