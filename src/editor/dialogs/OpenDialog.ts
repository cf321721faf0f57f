import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../ui/Editor';

/** Shows the open page, which hands the file that the user chooses to this page's `openFile`. */
export class OpenDialog {
  readonly container = document.createElement('iframe');

  constructor() {
    const [width, height] = Editor.useLocalStorage ? [640, 480] : [320, 220];
    Object.assign(this.container, { className: 'geOpenFrame', src: OPEN_FORM, title: qzResources.get('open') });
    Object.assign(this.container.style, { width: `${width}px`, height: `${height}px` });
  }
}
