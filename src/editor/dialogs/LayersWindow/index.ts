export { LayersWindow } from './LayersWindow';
