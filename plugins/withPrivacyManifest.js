const APP_FUNCTIONALITY = 'AppFunctionality';

/** Data that the app sends to the platform, and its purpose. The names are defined by Apple. */
const collectedData = {
  PhoneNumber: APP_FUNCTIONALITY,
  Name: APP_FUNCTIONALITY,
  PreciseLocation: APP_FUNCTIONALITY,
  PhotosorVideos: APP_FUNCTIONALITY,
  AudioData: APP_FUNCTIONALITY,
  DeviceID: APP_FUNCTIONALITY,
  PurchaseHistory: APP_FUNCTIONALITY,
  CustomerSupport: APP_FUNCTIONALITY,
  OtherDiagnosticData: APP_FUNCTIONALITY,
  ProductInteraction: 'Analytics',
};

const toDeclaration = ([type, purpose]) => ({
  NSPrivacyCollectedDataType: `NSPrivacyCollectedDataType${type}`,
  NSPrivacyCollectedDataTypeLinked: true,
  NSPrivacyCollectedDataTypeTracking: false,
  NSPrivacyCollectedDataTypePurposes: [`NSPrivacyCollectedDataTypePurpose${purpose}`],
});

/** Declares the collected data in the privacy manifest of the iOS app. */
module.exports = (config) => ({
  ...config,
  ios: {
    ...config.ios,
    privacyManifests: {
      NSPrivacyTracking: false,
      NSPrivacyCollectedDataTypes: Object.entries(collectedData).map(toDeclaration),
    },
  },
});
