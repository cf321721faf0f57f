/** Entities, relations and their line ends. */
import './entities';
import './legends';
import './markers';
