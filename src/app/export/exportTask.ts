import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { ERROR_TIMEOUT } from '../../editor/ui/errorCodes';
import { doLongWork, GivenUp, hasToWait } from '../../editor/ui/LongWork';
import { unfinishedExports } from '../App/unfinishedTasks';

/** Makes an export as long work, and goes on with its result. One that hangs ends by itself. */
export function runExport<T>(
  ui: EditorUi,
  make: () => Promise<T>,
  finish: (result: T) => void,
  message = 'exporting',
): void {
  if (hasToWait(ui)) return;
  const endExport = unfinishedExports.begin();
  doLongWork(ui, message, make, 4 * ui.timeout)
    .then(finish)
    .catch(error => {
      if (error instanceof GivenUp) return;
      if (error?.code === ERROR_TIMEOUT) Editor.addRetryToError(error, () => runExport(ui, make, finish, message));
      ui.handleError(error);
    })
    .finally(endExport);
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
