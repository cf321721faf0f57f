import './globals';
import './actions';
