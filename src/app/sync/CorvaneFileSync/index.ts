import './listeners';
import './connection';
import './messaging';
import './status';
import './catchingUp';
import './publishing';
import './cleaningUp';
import './exchange';

export { CorvaneFileSync } from './CorvaneFileSync';
