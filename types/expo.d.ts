// `require.context`, and the styles and props that React Native has only in the browser.
/// <reference types="expo/types" />
