import { pictures } from '../../pictures';
import { ctrlKey } from '../shortcuts';
import { Editor } from './Editor';

const platform = {
  /** What the key for commands is called on this platform. */
  ctrlKey,
  /** Copied cells also go to the clipboard of the system, and are read from there. */
  enableNativeCipboard: true,
  /** In dialogs, "Cancel" stands before the buttons that go on. */
  cancelFirst: true,

  /** Users can make and open libraries of shapes. */
  enableCustomLibraries: true,
  /** Width of a window in which the simple theme has no room for the format panel. */
  smallScreenWidth: 1024,

  /** Around pictures of a diagram for other pages. */
  defaultBorder: 5,

  checkmarkImage: pictures.checkmark,
  colorDropperImage: pictures.colorDropper,
  extensionImage: pictures.extension,
  globeImage: pictures.globe,
  helpImage: pictures.help,
  lockedImage: pictures.locked,
  magnifyImage: pictures.magnify,
  saveImage: pictures.save,
  sendImage: pictures.send,
  sparklesImage: pictures.sparkles,
  spinImage: pictures.spin,
  syncImage: pictures.sync,
  syncProblemImage: pictures.syncProblem,
  userImage: pictures.user,
  thinGridImage: pictures.thinGrid,
};

type Platform = typeof platform;
declare module './Editor' {
  namespace Editor {
    let ctrlKey: Platform['ctrlKey'];
    let enableNativeCipboard: Platform['enableNativeCipboard'];
    let cancelFirst: Platform['cancelFirst'];
    let enableCustomLibraries: Platform['enableCustomLibraries'];
    let smallScreenWidth: Platform['smallScreenWidth'];
    let defaultBorder: Platform['defaultBorder'];
    let checkmarkImage: Platform['checkmarkImage'];
    let colorDropperImage: Platform['colorDropperImage'];
    let extensionImage: Platform['extensionImage'];
    let globeImage: Platform['globeImage'];
    let helpImage: Platform['helpImage'];
    let lockedImage: Platform['lockedImage'];
    let magnifyImage: Platform['magnifyImage'];
    let saveImage: Platform['saveImage'];
    let sendImage: Platform['sendImage'];
    let sparklesImage: Platform['sparklesImage'];
    let spinImage: Platform['spinImage'];
    let syncImage: Platform['syncImage'];
    let syncProblemImage: Platform['syncProblemImage'];
    let userImage: Platform['userImage'];
    let thinGridImage: Platform['thinGridImage'];
  }
}
Object.assign(Editor, platform);
