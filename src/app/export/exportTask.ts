import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { ERROR_TIMEOUT } from '../../editor/ui/errorCodes';
import { beginLongWork, painted } from '../../editor/ui/LongWork';
import { unfinishedExports } from '../App/unfinishedTasks';

/** How often a running export is looked after, in milliseconds. */
const interval = 1000;

/**
 * Makes an export while the busy indicator shows, and goes on with its result; failures are shown. The user can give it
 * up, and one that hangs ends by itself. Gives false when something else is going on.
 */
export function runExport<T>(
  ui: EditorUi,
  make: () => Promise<T>,
  finish: (result: T) => void,
  message = 'exporting',
): boolean {
  if (!ui.spinner.spin(document.body, qzResources.get(message))) return false;
  let isOver = false;
  const endExport = unfinishedExports.begin();
  const end = (work: () => void): void => {
    if (isOver) return;
    isOver = true;
    clearInterval(timer);
    ui.spinner.stop();
    ui.tryAndHandle(work);
    endExport();
  };
  const fail = (error: unknown): void => end(() => ui.handleError(error));
  const longWork = beginLongWork(ui.spinner, () => end(() => {}));
  // While the page is busy, this doesn't count.
  const timer = setInterval(() => {
    longWork.waited += interval;
    if (longWork.waited < 4 * ui.timeout) return;
    const error = { code: ERROR_TIMEOUT, message: qzResources.get('timeout') };
    Editor.addRetryToError(error, () => runExport(ui, make, finish, message));
    fail(error);
  }, interval);
  painted()
    .then(make)
    .then(result => end(() => finish(result)), fail);
  return true;
}

/** Goes on with a picture once the user knows what it lacks. */
export function tellMissing(ui: EditorUi, missing: string[], goOn: () => void): void {
  const servers = new Set(missing.filter(url => /^https?:/.test(url)).map(url => new URL(url).host));
  if (servers.size === 0) goOn();
  else ui.alert(qzResources.get('missingInPicture', [[...servers].join(', ')]), () => ui.tryAndHandle(goOn));
}

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Lets the dialog that shows an error offer to try again. */
    let addRetryToError: (error: unknown, retry: () => void) => void;
  }
}
Editor.addRetryToError = (error, retry) => {
  const shown = (error as { error?: unknown } | null)?.error ?? error;
  if (typeof shown === 'object' && shown) (shown as { retry?: () => void }).retry = retry;
};
