/** What documents and exports take from outside: texts, images, fonts, and the typesetter of formulas. */
import './encoding';
import './urls';
import './images';
import './fonts';
import './math';
