interface PendingTask {
  isCancelled: boolean;
}

/** Of functions that wait for each other's end, each goes on one turn after the last. No chain is as long as this. */
const MAX_PROMISE_CHAIN = 100;

/**
 * Ends when all code that has waited for an answer has gone on with it. A timer won't do: a phone stops them while
 * the app is behind others, and answers still come.
 */
async function waitForContinuations() {
  for (let turn = 0; turn < MAX_PROMISE_CHAIN; turn += 1) {
    await undefined;
  }
}

/**
 * What the user has begun on one screen and waits for. Who gives up waiting gives up all of it: whatever
 * comes later must open nothing, ask nothing and close nothing.
 */
export class PendingTasks {
  private readonly tasks = new Set<PendingTask>();
  /** How many of those given up are going on at this very moment. */
  private cancelledEndings = 0;

  /**
   * Whether the code that runs right now belongs to something given up. An answer lets all code run on
   * that has waited for it, before anything else happens in the app: so long it is true.
   */
  get isInCancelledTask(): boolean {
    return this.cancelledEndings > 0;
  }

  /** Gives back what tells of the end, and itself tells whether the user still waits. */
  start(): () => boolean {
    const task: PendingTask = { isCancelled: this.isInCancelledTask };
    this.tasks.add(task);
    return () => {
      this.tasks.delete(task);
      if (task.isCancelled) {
        this.cancelledEndings += 1;
        waitForContinuations().then(() => {
          this.cancelledEndings -= 1;
        });
      }
      return !task.isCancelled;
    };
  }

  cancelAll(): void {
    for (const task of this.tasks) {
      task.isCancelled = true;
    }
  }
}
