import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';

// The native app renders the component that is registered with this name. app.json contains the same name.
// `require` loads the app's modules only when the phone is ready, because some modules access it while they
// load.
startPlatform(() => registerRoot('CaldenIotClient', () => require('@orsel/shell/App').App));
