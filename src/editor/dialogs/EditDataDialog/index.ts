export { EditDataDialog } from './EditDataDialog';
