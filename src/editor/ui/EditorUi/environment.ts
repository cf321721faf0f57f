import { version } from '../../../../package.json';
import { EditorUi } from './EditorUi';

/** Where and as what the editor runs. */
Object.assign(EditorUi, {
  VERSION: version,
  // The desktop names itself in the user agent.
  isElectronApp: / vexilo\//i.test(navigator.userAgent),
});

declare module './EditorUi' {
  namespace EditorUi {
    let VERSION: string;
    let isElectronApp: boolean;
  }
}
