import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';

// The app's own modules load only once the platform can answer them.
startPlatform(() => registerRoot('CaldenIotClient', () => require('@orsel/shell/App').App));
