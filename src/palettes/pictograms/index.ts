import './signs';
import './web';
