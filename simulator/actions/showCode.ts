import type { Account } from '../cloud/accounts/Account';
import { sessions } from '../cloud/accounts/Sessions';
import type { Lock } from '../devices/lock/Lock';
import { scanner } from '../phone/Scanner';

/** The lock shows the person a QR code, and they hold their phone to it. */
export function showCode(
  { world, model }: Lock,
  codeFor: (account: Account) => string | undefined,
) {
  const [session] = sessions(world).all();
  const code = session && codeFor(session.account);
  const title = code
    ? `The ${model} lock shows a code`
    : 'Sign in first: the code is for you alone';
  world.events.add({ kind: 'world', title, text: code });
  if (code) {
    scanner(world).hold(code);
  }
  return code;
}
