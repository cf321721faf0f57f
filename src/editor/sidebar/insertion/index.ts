import './dropping';
import './connecting';
import './dragging';
import './clicking';
