import '../../formats/fileSize';

export { RevisionDialog } from './RevisionDialog';
