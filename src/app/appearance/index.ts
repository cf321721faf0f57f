import './darkMode';
import './highContrast';
import './preferences';
import './rulers';
import './sketchMode';
import './themes';
