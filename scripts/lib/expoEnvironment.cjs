/** Returns the environment variables for Expo, which fails if CI is an empty string. */
exports.expoEnvironment = () => {
  const { CI, ...rest } = process.env;
  return {
    ...rest,
    ...(CI ? { CI } : {}),
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
    // Otherwise each start tries to download a debugger.
    EXPO_UNSTABLE_HEADLESS: '1',
  };
};
