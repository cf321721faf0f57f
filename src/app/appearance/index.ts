import './darkMode';
import './highContrast';
import './preferences';
import './sketchMode';
