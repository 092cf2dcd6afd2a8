import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';

// The native projects start the root component by this name, which is also in app.json. `require` loads the
// app only when the phone is ready, because some modules access the phone while they load.
startPlatform(() => registerRoot('CaldenIotClient', () => require('@orsel/shell/App').App));
