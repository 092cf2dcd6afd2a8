/** Temporary leave to put one file into the object storage, as the cloud gives it. */
export interface UploadToken {
  securityToken: string;
  accessKeyId: string;
  accessKeySecret: string;
  /** With or without "https://". */
  endpoint: string;
  bucketName: string;
  objectName: string;
  /** Where the file can be read afterwards. */
  url: string;
}
