const FUNCTION = 'AppFunctionality';

/** What the app sends to the platform, and what for, in the App Store's words. */
const collected = {
  PhoneNumber: FUNCTION,
  Name: FUNCTION,
  PreciseLocation: FUNCTION,
  PhotosorVideos: FUNCTION,
  AudioData: FUNCTION,
  DeviceID: FUNCTION,
  PurchaseHistory: FUNCTION,
  CustomerSupport: FUNCTION,
  OtherDiagnosticData: FUNCTION,
  ProductInteraction: 'Analytics',
};

/** Of whom it is, the platform knows; nobody follows them elsewhere. */
const declared = ([type, purpose]) => ({
  NSPrivacyCollectedDataType: `NSPrivacyCollectedDataType${type}`,
  NSPrivacyCollectedDataTypeLinked: true,
  NSPrivacyCollectedDataTypeTracking: false,
  NSPrivacyCollectedDataTypePurposes: [`NSPrivacyCollectedDataTypePurpose${purpose}`],
});

/** The iPhone app's declaration of what it collects. */
module.exports = (config) => ({
  ...config,
  ios: {
    ...config.ios,
    privacyManifests: {
      NSPrivacyTracking: false,
      NSPrivacyCollectedDataTypes: Object.entries(collected).map(declared),
    },
  },
});
