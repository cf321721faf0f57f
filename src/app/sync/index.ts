export { CorvaneFilePolling } from './CorvaneFilePolling';
export { CorvaneFileSync } from './CorvaneFileSync';
export { P2PCollab } from './P2PCollab';
