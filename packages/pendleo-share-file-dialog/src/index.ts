export { PendleoFileAccessDialog } from './PendleoFileAccessDialog';
