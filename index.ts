import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';

// app.json contains the same name, for the native projects. `require` loads the app only when the phone is
// ready, because some modules access it while they load.
startPlatform(() => registerRoot('CaldenIotClient', () => require('@orsel/shell/App').App));
