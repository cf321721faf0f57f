/** Shapes and line ends of SysML. */
import './composite';
import './blocks';
import './actions';
import './pins';
import './states';
import './markers';
