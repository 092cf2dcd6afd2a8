/** Expo refuses to start when CI is set to an empty text, and must not ask the network for anything. */
exports.expoEnvironment = () => {
  const { CI, ...rest } = process.env;
  return {
    ...rest,
    ...(CI ? { CI } : {}),
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
    // Without it, each start tries to download a debugger.
    EXPO_UNSTABLE_HEADLESS: '1',
  };
};
