/** Signs and icons for any kind of drawing. */

import './signs';
import './web';
