import { version } from '../../../../package.json';
import { EditorUi } from './EditorUi';

/** Where and as what the editor runs. */
// The desktop names itself in the user agent.
const isDesktop = / vexilo\//i.test(navigator.userAgent);
Object.assign(EditorUi, { VERSION: version, isElectronApp: isDesktop, isDesktopApp: isDesktop });

declare module './EditorUi' {
  namespace EditorUi {
    let VERSION: string;
    let isElectronApp: boolean;
    /** The same, as plug-ins ask for it. */
    let isDesktopApp: boolean;
  }
}
