import './buttons';
import './containers';
import './forms';
import './graphics';
import './markup';
import './misc';
import './navigation';
import './text';
