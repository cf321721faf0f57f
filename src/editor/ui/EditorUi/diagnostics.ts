import { EditorUi } from './EditorUi';

/** Time-stamped lines on the console, when the page was started with "test=1". */
EditorUi.debug = (...args: unknown[]): void => {
  if (urlParams.test === '1') console.log(new Date().toISOString(), ...args);
};

/** Errors that users do not cause themselves. Nothing leaves the machine. */
EditorUi.logError = (message, url, line, column, error): void => {
  console.error(message, error ?? `${url}:${line}:${column}`);
};

declare module './EditorUi' {
  namespace EditorUi {
    let debug: (...args: unknown[]) => void;
    let logError: (message: string, url?: string, line?: number, column?: number, error?: unknown) => void;
  }
}
