interface PendingTask {
  isCancelled: boolean;
}

/** Upper limit for the length of a chain of `await`s. Each link takes one microtask. */
const MAX_PROMISE_CHAIN = 100;

/**
 * Resolves when all code that was waiting for a response has continued. A timer doesn't work here: phones
 * pause timers in the background, but responses still arrive.
 */
async function waitForContinuations() {
  for (let turn = 0; turn < MAX_PROMISE_CHAIN; turn += 1) {
    await undefined;
  }
}

/**
 * The operations that the user of a screen is waiting for. If the user cancels, all of them are cancelled:
 * their results must not open or close anything.
 */
export class PendingTasks {
  private readonly tasks = new Set<PendingTask>();
  private runningCancelledTasks = 0;

  /**
   * True while the code after the `await` of a cancelled task runs. Until that is done, the app handles no
   * other event, such as a press.
   */
  get isInCancelledTask(): boolean {
    return this.runningCancelledTasks > 0;
  }

  /** Returns a function to call at the end of the task. It returns false if the user has cancelled. */
  start(): () => boolean {
    // A task that a cancelled task starts is cancelled as well.
    const task: PendingTask = { isCancelled: this.isInCancelledTask };
    this.tasks.add(task);
    return () => {
      this.tasks.delete(task);
      if (task.isCancelled) {
        this.runningCancelledTasks += 1;
        waitForContinuations().then(() => {
          this.runningCancelledTasks -= 1;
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
