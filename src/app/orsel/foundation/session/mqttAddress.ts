export const mqttClientId = (group: string, deviceId: string) => `${group}@@@${deviceId}`;

/** Topic for messages to one phone or device. */
export const mqttP2PTopic = (rootTopic: string, group: string, deviceId: string) =>
  `${rootTopic}/p2p/${mqttClientId(group, deviceId)}`;
