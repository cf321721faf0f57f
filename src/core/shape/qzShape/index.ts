import './painting';
import './svg';
import './html';
import './bounds';
import './outlines';
import './effects';

export * from './qzShape';
