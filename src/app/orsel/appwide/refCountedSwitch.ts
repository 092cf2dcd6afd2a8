/**
 * Something of the phone that is on for as long as anybody wants it, so that a screen that closes takes
 * nothing from those that stay. `const giveUp = want()`: it goes off once everybody has given it up.
 */
export function createRefCountedSwitch(setOn: (isOn: boolean) => void): () => () => void {
  const holders = new Set<object>();
  return () => {
    const holder = {};
    holders.add(holder);
    setOn(true);
    return () => {
      if (holders.delete(holder) && holders.size === 0) {
        setOn(false);
      }
    };
  };
}
