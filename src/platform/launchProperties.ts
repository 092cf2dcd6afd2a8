export { launchProperties } from './appParameters';
