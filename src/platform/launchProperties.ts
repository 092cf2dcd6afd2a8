export { launchProperties } from './nativeLaunchProperties';
