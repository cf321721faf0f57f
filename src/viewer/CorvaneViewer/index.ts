/** Shows the diagrams of pages in a wiki, which its elements describe. */

export { CorvaneViewer } from './CorvaneViewer';
export { CorvaneViewerButton } from './CorvaneViewerButton';
