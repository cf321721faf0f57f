import './bars';
import './controls';
import './icons';
import './keyboards';
import './panels';
