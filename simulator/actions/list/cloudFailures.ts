import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { type Fault, faults } from '../../cloud/Faults';
import { action } from '../Action';

const faultsByName: Readonly<Record<string, Fault | undefined>> = {
  silent: { silent: true },
  late: { delay: 4000 },
  cut: { cut: true },
  unreachable: { unreachable: true },
  nonsense: { nonsense: true },
  broken: { status: errorCodes.ERROR_HTTP_500 },
  expired: { code: errorCodes.ERROR_HTTP_AUTH_EXPIRE },
};

/** Error codes of the clouds, without HTTP statuses. */
const errorNames = Object.keys(errorCodes).filter((name) => /^ERR(?!OR_HTTP_\d)/.test(name));

export const failCall = action({
  name: 'failCall',
  title: 'Simulate errors',
  group: 'Cloud',
  fields: {
    call: { label: 'Request, or "all"', value: 'all' },
    how: {
      label: 'Error',
      value: 'silent',
      choices: {
        none: 'None',
        silent: 'No response',
        late: 'Response after 4 s',
        cut: 'Response lost',
        unreachable: 'Unreachable',
        nonsense: 'Invalid response',
        broken: 'Status 500',
        expired: 'Session expired',
        refused: 'Error code:',
      },
    },
    code: {
      label: 'Error code',
      value: 'ERR_HTTP_SERVER_DATA_EXIST',
      choices: Object.fromEntries(errorNames.map((name) => [name, name])),
    },
  },
  run(world, { call, how, code }) {
    const errorCodeFault = { code: errorCodes[code as keyof typeof errorCodes] };
    const fault = how === 'refused' ? errorCodeFault : faultsByName[how];
    if (fault) {
      faults(world).set(call, fault);
    } else {
      faults(world).clear(call);
    }
  },
});
