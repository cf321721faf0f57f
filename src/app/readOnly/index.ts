/**
 * The window in which a diagram is only looked at: no menus and panels, just a small toolbar over the canvas. It loads
 * in pages that were started with "chrome=0" or "lightbox=1".
 */
import './toolbarItems';
import './popups';
import css from './readOnly.css?inline';

const style = document.createElement('style');
style.textContent = css;
document.head.append(style);
