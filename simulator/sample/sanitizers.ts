const activeTime = Date.UTC(2024, 2, 1);

export const sampleSanitizers = [
  {
    nickname: 'Bedroom air',
    state: {
      online: false,
      firmwareVersion: '1.3.0',
      macAddr: '7C2A3100A001',
      barCode: '010203040506070801',
      activeTime,
      firstBindTime: activeTime,
      deviceModel: 'R-M3',
      attach: null,
    },
  },
  {
    nickname: 'Living-room air',
    state: {
      online: true,
      firmwareVersion: '1.2.0',
      fwReadyVersion: '1.3.0',
      macAddr: '7C2A3100A002',
      barCode: '010203040506070802',
      activeTime,
      firstBindTime: activeTime,
      deviceModel: 'R-M3',
      attach: {
        deviceId: 'b45e0000000000000000000000000a02',
        devId: 'b45e000000000a02',
        deviceModel: 'R-M3d',
        deviceMqttTopic: 'sanitizer-base',
      },
    },
  },
] as const;
