/** How the message broker knows a phone or a device of a group. */
export const mqttClientId = (group: string, deviceId: string) => `${group}@@@${deviceId}`;

/** The topic that reaches just this one. */
export const mqttP2PTopic = (rootTopic: string, group: string, deviceId: string) =>
  `${rootTopic}/p2p/${mqttClientId(group, deviceId)}`;
