export { P2PCollab } from './P2PCollab';
