import { EditorUi } from './EditorUi';

/** Time-stamped lines on the console, when the page was started with "test=1". */
EditorUi.debug = (...args: unknown[]): void => {
  if (urlParams.test === '1') console.log(new Date().toISOString(), ...args);
};

declare module './EditorUi' {
  namespace EditorUi {
    let debug: (...args: unknown[]) => void;
  }
}
