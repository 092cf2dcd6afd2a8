import { removeBuild } from './builtApp';

/** Global teardown. */
export default removeBuild;
