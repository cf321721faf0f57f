/** Tasks of one kind whose results are lost when the window closes before their end. */
class UnfinishedTasks {
  private readonly tasks = new Set<object>();

  /** Has the user asked before the window closes, until the returned function is called. */
  begin(): () => void {
    const task = {};
    this.tasks.add(task);
    return () => {
      this.tasks.delete(task);
    };
  }

  isThere(): boolean {
    return this.tasks.size > 0;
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
