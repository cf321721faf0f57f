/**
 * What the application's windows look like, as the user has chosen it: dark or light, contrast, rulers, sketches,
 * themes.
 */

import './darkMode';
import './highContrast';
import './preferences';
import './rulers';
import './sketchMode';
import './themes';
