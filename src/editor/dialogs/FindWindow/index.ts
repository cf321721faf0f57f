export { FindWindow } from './FindWindow';
