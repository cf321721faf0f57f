/** Tasks of one kind whose results are lost when the window closes before their end. */
class UnfinishedTasks {
  private readonly tasks = new Set<object>();
  private waiting: (() => void)[] = [];

  /** Has the user asked before the window closes, until the returned function is called. */
  begin(): () => void {
    const task = {};
    this.tasks.add(task);
    return () => {
      this.tasks.delete(task);
      if (this.isThere()) return;
      const { waiting } = this;
      this.waiting = [];
      // The result of the task may only follow.
      setTimeout(() => {
        for (const next of waiting) this.whenOver(next);
      });
    };
  }

  isThere(): boolean {
    return this.tasks.size > 0;
  }

  /** Runs what has to wait for the results. */
  whenOver(next: () => void): void {
    if (this.isThere()) this.waiting.push(next);
    else next();
  }

  /** The user knows what will be lost, and needs no further question. */
  abandon(): void {
    this.tasks.clear();
  }
}

/** Files that are being made or written. */
export const unfinishedExports = new UnfinishedTasks();

/** Pictures and other files that the diagram is to get, but has not yet. */
export const unfinishedInsertions = new UnfinishedTasks();
