import '../../core/view/qzGraph';
import './viewFields';
import './pageView';
import './grid';
import './pageBreaks';
import './cssTransform';
import './pages';
import './zoom';
import './enumeration';
import './stylesheets';
import './layouts';
import './styleRules';
import './currentStyles';
import './cellQueries';
import './initialization';
import './compression';
import './sanitizing';

export { type ExternalFont, Graph } from './Graph';
