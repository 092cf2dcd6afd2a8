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
  title: 'Failing calls',
  group: 'Cloud',
  fields: {
    call: { label: 'Name of the call, or "all"', value: 'all' },
    how: {
      label: 'How',
      value: 'silent',
      choices: {
        none: 'It works again',
        silent: 'No answer ever',
        late: 'Answers after 4 s',
        cut: 'Does it, but the answer is lost',
        unreachable: "Can't be reached",
        nonsense: 'Answers nonsense',
        broken: 'Status 500',
        expired: 'Session expired',
        refused: 'Refused with the code',
      },
    },
    code: {
      label: 'Code',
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
