import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** An export while the busy indicator shows. What comes after its time-out is dropped. */
interface ExportTask {
  /** Ends it and goes on with its result; a failure of that is shown. */
  finish(work: () => void): void;
  fail(error: unknown): void;
}

/** Starts an export, or gives null while something else is going on. `retry` runs when the user tries again. */
export function startExport(ui: EditorUi, retry: () => void): ExportTask | null {
  let isOver = false;
  const onTimeout = (error: unknown): void => {
    isOver = true;
    Editor.addRetryToError(error as object, retry);
    ui.handleError(error);
  };
  // Large diagrams take their time to be drawn.
  const timeout = 4 * ui.timeout;
  if (!ui.spinner.spin(document.body, qzResources.get('exporting'), onTimeout, timeout)) return null;
  const end = (work: () => void): void => {
    if (isOver) return;
    isOver = true;
    ui.spinner.stop();
    work();
  };
  return {
    finish: work => end(() => ui.tryAndHandle(work)),
    fail: error => end(() => ui.handleError(error)),
  };
}

/** Goes on with a picture once the user knows what it lacks. */
export function tellMissing(ui: EditorUi, missing: string[], goOn: () => void): void {
  const servers = new Set(missing.map(url => new URL(url).host));
  if (servers.size === 0) goOn();
  else ui.alert(qzResources.get('missingInPicture', [[...servers].join(', ')]), () => ui.tryAndHandle(goOn));
}

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Lets the dialog that shows an error offer to try again. */
    let addRetryToError: (error: { retry?: () => void }, retry: () => void) => void;
  }
}
Editor.addRetryToError = (error, retry) => {
  error.retry = retry;
};
