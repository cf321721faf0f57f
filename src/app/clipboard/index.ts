/** Cells, text and pictures that travel between this window, other windows and other programs. */
import './cellTexts';
import './copying';
import './pasting';
import './systemClipboard';
