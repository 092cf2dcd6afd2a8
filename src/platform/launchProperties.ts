// Without `setLaunchProperties`, which the browser version doesn't have.
export { launchProperties } from './nativeLaunchProperties';
