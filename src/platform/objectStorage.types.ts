/** Temporary credentials from the cloud for uploading one file to the object storage. */
export interface UploadToken {
  securityToken: string;
  accessKeyId: string;
  accessKeySecret: string;
  /** With or without "https://". */
  endpoint: string;
  bucketName: string;
  objectName: string;
  /** URL of the uploaded file. */
  url: string;
}
