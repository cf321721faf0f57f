import './documentComments';

export { CommentsWindow } from './CommentsWindow';
