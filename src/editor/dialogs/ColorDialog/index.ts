export { ColorDialog } from './ColorDialog';
