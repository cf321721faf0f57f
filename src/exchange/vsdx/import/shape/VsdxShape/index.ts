import './values';
import './styles';
import './labels';
import './labelPlaces';
import './connectors';

export { type CroppedImage, VsdxShape } from './VsdxShape';
