// Types for `require.context`, and for the styles and props that React Native supports only in browsers.
/// <reference types="expo/types" />
