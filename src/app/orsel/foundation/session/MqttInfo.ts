/** The user's way into the messaging channel. */
export interface MqttInfo {
  deviceAccessKeyId: string;
  deviceAccessKeySecret: string;
  /** This app's own id on the broker. */
  deviceId: string;
  mqttInstanceId: string;
  mqttGroup: string;
  mqttRootTopic: string;
  mqttEndPoint: string;
  mqttPort: number;
}
