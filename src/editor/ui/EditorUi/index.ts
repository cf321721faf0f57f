import '../../settings';
import './lifecycle';
import './windowLayout';
import './splitBar';
import './statusBar';
import './dialogs';

export { EditorUi } from './EditorUi';
