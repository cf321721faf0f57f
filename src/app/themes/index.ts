/**
 * The window without menubar and toolbar: the themes "simple", "min" and "sketch". They have the same panels, menus and
 * buttons as the classic window, in other places. Nobody else imports this folder, which loads on first use.
 */
import './icons';
import './layout';
import './switching';
import css from './themes.css?inline';

const style = document.createElement('style');
style.textContent = css;
document.head.append(style);
