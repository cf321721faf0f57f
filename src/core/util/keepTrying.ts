/** Until work that has failed is tried again, in milliseconds: at first, and at most. */
const FIRST_DELAY = 500;
const LAST_DELAY = 30_000;

/** Resolves after a time, or once the browser has its network back. */
const pause = (time: number): Promise<void> =>
  new Promise(resolve => {
    const goOn = (): void => {
      clearTimeout(timer);
      window.removeEventListener('online', goOn);
      resolve();
    };
    const timer = setTimeout(goOn, time);
    window.addEventListener('online', goOn);
  });

/**
 * Loads a part of the program however long the network is gone: the user mustn't have to load the page anew. It waits as
 * long again as it has waited already, so that nobody misses the part much longer than the network.
 */
export async function keepTrying<T>(load: () => Promise<T>): Promise<T> {
  for (let delay = FIRST_DELAY; ; delay = Math.min(2 * delay, LAST_DELAY)) {
    try {
      return await load();
    } catch (error) {
      console.warn('Trying again:', error);
      await pause(delay);
    }
  }
}
