import './painting';
import './svg';
import './html';
import './bounds';
import './outlines';
import './effects';
import './shifting';

export * from './qzShape';
