/** Brings the windows together in which one document is open. */

export { CorvaneFilePolling } from './CorvaneFilePolling';
export { CorvaneFileSync } from './CorvaneFileSync';
export { P2PCollab } from './P2PCollab';
