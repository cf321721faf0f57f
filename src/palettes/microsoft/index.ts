import './azure2';
import './mscae';
