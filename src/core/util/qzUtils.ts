import { geometry } from './utils/geometry';
import { page } from './utils/page';
import { pageGeometry } from './utils/pageGeometry';
import { requests } from './utils/requests';
import { texts } from './utils/texts';
import { values } from './utils/values';
import { xml } from './utils/xml';

/**
 * Free functions that everything uses, put together from one file for each kind.
 * Later layers replace some of them: call them as `qzUtils.name(…)`, here too.
 */
export const qzUtils = { ...geometry, ...pageGeometry, ...values, ...texts, ...xml, ...page, ...requests };
