/** The application's commands and menus, in addition to those of the editor. */

import '../appearance';
import './availability';
import './documentActions';
import './documentMenus';
import './storageMenus';
import './storageActions';
import './embedMenu';
import './editActions';
import './viewActions';
import './collaborationActions';
import './appearanceActions';
import './viewMenus';
import './insertingCells';
import './insertMenus';
import './insertLayouts';
import './insertTexts';
import './configuration';
import './pageKeys';
import './help';
