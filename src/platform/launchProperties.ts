// Hides `setLaunchProperties` from the app, because the browser version has no such function.
export { launchProperties } from './nativeLaunchProperties';
