export { CorvaneViewer } from './CorvaneViewer';
export { CorvaneViewerButton } from './CorvaneViewerButton';
