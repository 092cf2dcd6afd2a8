/** What the cloud gives for one upload. */
export interface UploadToken {
  securityToken: string;
  accessKeyId: string;
  accessKeySecret: string;
  /** With or without "https://". */
  endpoint: string;
  bucketName: string;
  objectName: string;
}
