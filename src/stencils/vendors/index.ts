/** Shapes with icons of one vendor's services. */

import './aws4';
import './issueCard';
import './vendorIcons';
