/**
 * Something of the phone that is on for as long as anybody wants it, so that a screen that closes takes
 * nothing from those that stay. `const giveUp = want()`: it goes off once everybody has given it up.
 */
export function whileWanted(turn: (isOn: boolean) => void): () => () => void {
  const wishes = new Set<object>();
  return () => {
    const wish = {};
    wishes.add(wish);
    turn(true);
    return () => {
      if (wishes.delete(wish) && wishes.size === 0) {
        turn(false);
      }
    };
  };
}
