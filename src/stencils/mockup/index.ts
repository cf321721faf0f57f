import './buttons';
