/** Families for special fields. The editor loads them once its window stands, or earlier for a document that needs one. */
import './arrows2';
import './cabinets';
import './electrical';
import './floorplan';
import './infographic';
import './mockup';
import './pid';
import './rack';
