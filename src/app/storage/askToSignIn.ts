import type { CorvaneClient } from './CorvaneClient';
import { giveUpSignIn, showSignInWindow } from './signInWindow';

/**
 * Asks the user to sign in to a storage. `signIn` runs with a click, since browsers open the window of the service only
 * then, and gets whether to remember the account. Who closes that window can try again; who closes the question has
 * cancelled.
 */
export function askToSignIn(client: CorvaneClient, signIn: (remember: boolean) => Promise<void>): Promise<void> {
  return new Promise((resolve, reject) => {
    let isRunning = false;
    let isOver = false;
    const run = async (remember: boolean, close: () => void): Promise<void> => {
      if (isRunning) {
        showSignInWindow();
        return;
      }
      isRunning = true;
      try {
        await signIn(remember);
        if (isOver) return;
      } catch (cause) {
        isRunning = false;
        if (cause === undefined || isOver) return;
        close();
        reject(cause);
        return;
      }
      close();
      resolve();
    };
    client.ui.showAuthDialog(client, true, run, isCancelled => {
      isOver = true;
      if (!isCancelled) return;
      if (isRunning) giveUpSignIn();
      reject();
    });
  });
}
