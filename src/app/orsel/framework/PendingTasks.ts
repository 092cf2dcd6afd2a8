interface Way {
  isGivenUp: boolean;
}

/** Of functions that wait for each other's end, each goes on one turn after the last. No chain is as long as this. */
const LONGEST_CHAIN = 100;

/**
 * Ends when all code that has waited for an answer has gone on with it. A timer won't do: a phone stops them while
 * the app is behind others, and answers still come.
 */
async function allHaveGoneOn() {
  for (let turn = 0; turn < LONGEST_CHAIN; turn += 1) {
    await undefined;
  }
}

/**
 * What the user has begun on one screen and waits for. Who gives up waiting gives up all of it: whatever
 * comes later must open nothing, ask nothing and close nothing.
 */
export class Ways {
  private readonly ways = new Set<Way>();
  /** How many of those given up are going on at this very moment. */
  private endings = 0;

  /**
   * Whether the code that runs right now belongs to something given up. An answer lets all code run on
   * that has waited for it, before anything else happens in the app: so long it is true.
   */
  get isGivenUp(): boolean {
    return this.endings > 0;
  }

  /** Gives back what tells of the end, and itself tells whether the user still waits. */
  begin(): () => boolean {
    const way: Way = { isGivenUp: this.isGivenUp };
    this.ways.add(way);
    return () => {
      this.ways.delete(way);
      if (way.isGivenUp) {
        this.endings += 1;
        allHaveGoneOn().then(() => {
          this.endings -= 1;
        });
      }
      return !way.isGivenUp;
    };
  }

  giveUp(): void {
    for (const way of this.ways) {
      way.isGivenUp = true;
    }
  }
}
