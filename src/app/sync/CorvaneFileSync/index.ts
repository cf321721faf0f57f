import './listeners';
import './connection';
import './messaging';
import './status';
import './unsavedCells';
import './catchingUp';
import './publishing';
import './cleaningUp';
import './exchange';

import { CorvaneFileSync } from './CorvaneFileSync';

export { CorvaneFileSync };

/** Plug-ins look for it among the page's globals. */
Object.assign(globalThis, { CorvaneFileSync });
