import '../editor/settings';
import { qzResources } from '../core/util/qzResources';
import { bundle } from '../texts';
import '../editor/shapes';
import { Editor } from '../editor/ui/Editor';
import { EditorUi } from '../editor/ui/EditorUi';

qzResources.parse(bundle('ru'));
(window as any).ui = new EditorUi(new Editor(), document.body);
