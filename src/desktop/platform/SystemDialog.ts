import type { ChildProcess } from 'node:child_process';
import { setTimeout } from 'node:timers/promises';
import type { AppWindow } from './AppWindow';
import { type ProgramResult, runProgram } from './runProgram';
import { type WindowNumber, WindowSystem } from './windowSystem';

/** A dialog that was opened a moment ago is still on its way to the front, in milliseconds. */
const comingTime = 1000;

const openDialogs = new Set<SystemDialog>();

/**
 * A dialog of the system, which a program of its own shows: left alone, it gets behind the window that waits for its
 * answer. So it is made to stay above that window, and ends with it.
 */
class SystemDialog {
  private child: ChildProcess | null = null;
  private openedAt = 0;
  /** Null where the window system doesn't tell. */
  private window: Promise<WindowNumber | null> = Promise.resolve(null);
  private isAskedAgain = false;

  constructor(readonly owner: AppWindow) {}

  async run(program: string, args: string[], env?: Record<string, string>): Promise<ProgramResult> {
    const end = (): void => void this.child?.kill();
    this.owner.once('closed', end);
    openDialogs.add(this);
    try {
      for (;;) {
        const result = await runProgram(program, args, env, child => {
          this.child = child;
          this.openedAt = Date.now();
          this.window = this.stayAboveOwner(child).catch(() => null);
        });
        if (!this.isAskedAgain) return result;
        this.isAskedAgain = false;
      }
    } finally {
      openDialogs.delete(this);
      this.owner.off('closed', end);
    }
  }

  private async stayAboveOwner(child: ChildProcess): Promise<WindowNumber | null> {
    const system = await WindowSystem.shared();
    const owner = system && (await this.owner.findSystemWindow(system));
    while (owner && child.pid && child.exitCode === null && child.signalCode === null) {
      const changed = system.windowsChanged();
      const window = await system.findMainWindow(child.pid);
      if (window) {
        await system.setOwner(window, owner);
        await system.bringToFront(window);
        return window;
      }
      await changed;
    }
    return null;
  }

  /** Shows the dialog to a user who has lost it. Where its window can't be reached, another dialog takes its place. */
  async bringToFront(): Promise<void> {
    const window = await Promise.race([this.window, setTimeout(comingTime, null)]);
    if (window) await (await WindowSystem.shared())?.bringToFront(window);
    else if (Date.now() - this.openedAt > comingTime) {
      this.isAskedAgain = true;
      this.child?.kill();
    }
  }
}

/** Shows a dialog of the system to the user of a window until it is answered. */
export const runDialog = (
  owner: AppWindow,
  program: string,
  args: string[],
  env?: Record<string, string>,
): Promise<ProgramResult> => new SystemDialog(owner).run(program, args, env);

/** Shows a user who asks for a dialog those that the window has open. */
export function bringDialogsToFront(owner: AppWindow): void {
  for (const dialog of openDialogs) {
    if (dialog.owner === owner) dialog.bringToFront().catch(console.error);
  }
}
