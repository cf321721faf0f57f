import { qzResources } from '../../core/util/qzResources';
import { ERROR_BUSY } from '../../editor/ui/errorCodes';

interface SignIn {
  /** The function of this window that the last page of the sign-in calls. */
  slot: string;
  /** Name of the window. */
  name: string;
  width?: number;
  height?: number;
  /** Opens the window; `openSignInWindow` does if this is missing. */
  open?: (url: string) => Window | null;
}

const closedInterval = 500;

const centre = (start: number, outer: number, size: number): number => start + Math.max(0, (outer - size) / 2);

/** The last one that was opened. It may still wait for the address of the service. */
let latest: Window | null = null;

/** Opens a window in the middle of this one. Null when the browser blocks it. */
export function openSignInWindow(url: string, name: string, width = 525, height = width): Window | null {
  const left = centre(window.screenX, window.outerWidth, width);
  const top = centre(window.screenY, window.outerHeight, height);
  const size = `width=${width},height=${height},left=${left},top=${top}`;
  latest = window.open(url, name, `${size},status=no,resizable=yes,toolbar=no,menubar=no,scrollbars=yes`);
  return latest;
}

/** The state of a sign-in, which services bring back to the page where they end. */
function readState({ search, hash }: { search: string; hash: string }): string | null {
  return new URLSearchParams(search).get('state') ?? new URLSearchParams(hash.slice(1)).get('state');
}

/** Ends the sign-in that waits for its user. */
let giveUpWaiting: (() => void) | null = null;

/** The window may lie behind this one. */
export const showSignInWindow = (): void => latest?.focus();

/** Closes the window of a sign-in whose result nobody wants any more. */
export function giveUpSignIn(): void {
  latest?.close();
  giveUpWaiting?.();
}

/**
 * Lets the user sign in at `url` and resolves with what the last page hands over; that page has to be one of this site.
 * Only the window that was opened here may answer, and not with the end of another sign-in. Rejected without a reason
 * when the user gives up.
 */
export function signInAt(url: string, { slot, name, width, height, open }: SignIn): Promise<any> {
  const page = globalThis as Record<string, any>;
  if (page[slot]) return Promise.reject({ code: ERROR_BUSY, message: qzResources.get('busy') });
  const signIn = open ? open(url) : openSignInWindow(url, name, width, height);
  if (!signIn) return Promise.reject({ message: qzResources.get('allowPopups') });
  if (signIn.closed) return Promise.reject();
  const state = readState(new URL(url));
  return new Promise((resolve, reject) => {
    const finish = (): void => {
      window.clearInterval(timer);
      page[slot] = null;
      giveUpWaiting = null;
    };
    const giveUp = (): void => {
      finish();
      signIn.close();
      reject();
    };
    giveUpWaiting = giveUp;
    const timer = window.setInterval(() => {
      if (signIn.closed) giveUp();
    }, closedInterval);
    page[slot] = (result: any, source: Window) => {
      if (source !== signIn) return;
      // The sign-in address checks the state too, and may end on a page without it.
      const isOwn = !state || [state, null].includes(readState(source.location));
      finish();
      signIn.close();
      if (!isOwn) reject({ message: qzResources.get('cannotLogin') });
      else if (result) resolve(result);
      else reject({ message: qzResources.get('accessDenied') });
    };
  });
}
