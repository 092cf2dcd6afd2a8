type Follower = (begun: number) => void;

const followers = new Set<Follower>();

/**
 * Somebody presses again for what they have begun by a press, and what hasn't ended yet. `begun`: when that
 * was, where other presses may have begun something too.
 */
export function tellRepeatedPress(begun = 0): void {
  for (const follower of followers) {
    follower(begun);
  }
}

/** Gives back the function that ends it. */
export function followRepeatedPresses(follower: Follower): () => void {
  followers.add(follower);
  return () => followers.delete(follower);
}
