/**
 * Creates a function that turns on a feature of the phone and returns a release function. Several screens may
 * need the feature at the same time, so it only turns off after the last release.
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
