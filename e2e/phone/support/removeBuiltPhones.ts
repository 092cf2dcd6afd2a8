import { removeBundles } from './builtPhones';

/** Global teardown. */
export default removeBundles;
