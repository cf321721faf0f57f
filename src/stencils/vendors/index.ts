import './aws4';
import './issueCard';
import './vendorIcons';
