/**
 * The window in which a diagram is only looked at: no menus and panels, just a small toolbar over the canvas. It loads
 * in pages that were started with "chrome=0" or "lightbox=1".
 */
import './toolbarItems';
import './popups';
import './printing';
import css from './readOnly.css?inline';

const style = document.createElement('style');
style.textContent = css;
document.head.append(style);

/** Phones show this window at their own size. The editor gets the width of a desktop there, which its panels need. */
const viewport = document.createElement('meta');
viewport.name = 'viewport';
viewport.content = 'width=device-width,initial-scale=1';
document.head.append(viewport);
