/** The services of Amazon, in the looks that their icons have had over the years. */
import './aws4';
import './aws4b';
import './aws3';
import './aws2';
import './aws3d';
