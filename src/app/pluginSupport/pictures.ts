import camera from '@tabler/icons/outline/camera.svg?raw';
import chevronDown from '@tabler/icons/outline/chevron-down.svg?raw';
import chevronLeft from '@tabler/icons/outline/chevron-left.svg?raw';
import chevronRight from '@tabler/icons/outline/chevron-right.svg?raw';
import chevronUp from '@tabler/icons/outline/chevron-up.svg?raw';
import dots from '@tabler/icons/outline/dots-vertical.svg?raw';
import view from '@tabler/icons/outline/layout-board.svg?raw';
import menu from '@tabler/icons/outline/menu-2.svg?raw';
import { dropDownImage, iconUri, pictures } from '../../editor/pictures';
import { Editor } from '../../editor/ui/Editor';
import { spriteIcons } from '../../editor/ui/spriteIcons';

/** Icons of the program's tools for the buttons of plug-ins, which take images: the program's own are masks. */
Object.assign(Editor, {
  cameraImage: iconUri(camera),
  closeBlackImage: pictures.close,
  crossImage: pictures.close,
  expandLessImage: iconUri(chevronUp),
  expandMoreImage: iconUri(chevronDown),
  formatImage: iconUri(spriteIcons.format),
  menuImage: iconUri(menu),
  redoImage: iconUri(spriteIcons.redo),
  shapesImage: iconUri(spriteIcons.toggleshapes),
  tagsImage: iconUri(spriteIcons.tags),
  thinArrowLeftImage: iconUri(chevronLeft),
  thinArrowRightImage: iconUri(chevronRight),
  thinExpandImage: dropDownImage,
  thinViewImage: iconUri(view),
  trashImage: iconUri(spriteIcons.delete),
  undoImage: iconUri(spriteIcons.undo),
  verticalDotsImage: iconUri(dots),
  zoomInImage: iconUri(spriteIcons.zoomin),
  zoomOutImage: iconUri(spriteIcons.zoomout),
});
