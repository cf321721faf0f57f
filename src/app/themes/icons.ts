import arrowUpRight from '@tabler/icons/outline/arrow-up-right.svg?raw';
import chevronDown from '@tabler/icons/outline/chevron-down.svg?raw';
import chevronUp from '@tabler/icons/outline/chevron-up.svg?raw';
import circle from '@tabler/icons/outline/circle.svg?raw';
import layoutBoard from '@tabler/icons/outline/layout-board.svg?raw';
import menu2 from '@tabler/icons/outline/menu-2.svg?raw';
import note from '@tabler/icons/outline/note.svg?raw';
import photo from '@tabler/icons/outline/photo.svg?raw';
import rectangle from '@tabler/icons/outline/rectangle.svg?raw';
import scribble from '@tabler/icons/outline/scribble.svg?raw';
import squareRotated from '@tabler/icons/outline/square-rotated.svg?raw';
import triangleSquareCircle from '@tabler/icons/outline/triangle-square-circle.svg?raw';
import typography from '@tabler/icons/outline/typography.svg?raw';
import { installIcons } from '../../editor/ui/sprites';

/** Icons of what the classic window has in its menus only. */
installIcons({
  mainmenu: menu2,
  viewpanels: layoutBoard,
  insertshape: triangleSquareCircle,
  collapse: chevronDown,
  expand: chevronUp,
  inserttext: typography,
  insertrectangle: rectangle,
  insertellipse: circle,
  insertrhombus: squareRotated,
  insertnote: note,
  insertedge: arrowUpRight,
  insertfreehand: scribble,
  insertimage: photo,
});
