import fs from 'node:fs';

type Listener = (curr: fs.Stats, prev: fs.Stats) => void;

/** Polling sees replaced and deleted files too; a deleted file has the modification time 0. */
const interval = 500;

/** The watches of one window; they end with it. */
export class FileWatcher {
  private readonly listeners = new Map<string, Listener>();

  constructor(private readonly onChange: (path: string, curr: fs.Stats, prev: fs.Stats) => void) {}

  /** The watched files, the newest last. */
  get paths(): string[] {
    return [...this.listeners.keys()];
  }

  watch(path: string): void {
    this.unwatch(path);
    const listener: Listener = (curr, prev) => this.onChange(path, curr, prev);
    this.listeners.set(path, listener);
    fs.watchFile(path, { interval }, listener);
  }

  unwatch(path: string): void {
    const listener = this.listeners.get(path);
    if (!listener) return;
    fs.unwatchFile(path, listener);
    this.listeners.delete(path);
  }

  close(): void {
    for (const path of [...this.listeners.keys()]) this.unwatch(path);
  }
}
