/**
 * The editor laid over a page, in the place of the picture of a diagram: only the canvas and the boxes of the sketching
 * window are seen. It loads in pages that were started with "embedInline=1".
 */
import './inlineLayout';
import './inlineEditing';
import css from './inline.css?inline';

const style = document.createElement('style');
style.textContent = css;
document.head.append(style);
document.documentElement.classList.add('geInline');
