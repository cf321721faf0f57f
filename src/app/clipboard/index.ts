import './cellTexts';
