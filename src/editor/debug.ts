import './settings';

/** Time-stamped lines on the console, when the page was started with "test=1". */
export function debug(...args: unknown[]): void {
  if (urlParams.test === '1') console.log(new Date().toISOString(), ...args);
}
