/** Address and credentials of the MQTT broker. */
export interface MqttInfo {
  deviceAccessKeyId: string;
  deviceAccessKeySecret: string;
  /** The app's own ID on the broker. */
  deviceId: string;
  mqttInstanceId: string;
  mqttGroup: string;
  mqttRootTopic: string;
  mqttEndPoint: string;
  mqttPort: number;
}
