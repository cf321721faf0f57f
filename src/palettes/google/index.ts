/** Google's cloud services as cards, and the icons of both generations. */
import './cardOperations';
import './gcp2';
import './gcpIcons';
