export { CommentsWindow } from './CommentsWindow';
