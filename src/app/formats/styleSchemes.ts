import { Editor } from '../../editor/ui/Editor';

/** What the format panel offers for the colours of a whole diagram. */
Editor.styles = [
  {},
  {
    commonStyle: { fontColor: '#393C56', strokeColor: '#E07A5F', fillColor: '#F2CC8F' },
    graph: { background: '#F4F1DE', gridColor: '#D4D0C0' },
  },
  {
    vertexStyle: { strokeColor: '#BAC8D3', fillColor: '#09555B', fontColor: '#EEEEEE' },
    edgeStyle: { strokeColor: '#0B4D6A' },
  },
  {
    vertexStyle: { strokeColor: '#FFFFFF', fillColor: '#182E3E', fontColor: '#FFFFFF' },
    edgeStyle: { strokeColor: '#23445D' },
    graph: { background: '#FCE7CD', gridColor: '#CFBDA8' },
  },
  {
    commonStyle: { fontColor: '#1A1A1A' },
    vertexStyle: { strokeColor: '#D0CEE2', fillColor: '#5D7F99' },
    edgeStyle: { strokeColor: '#736CA8' },
  },
  { commonStyle: { fontColor: '#46495D', strokeColor: '#788AA3', fillColor: '#B2C9AB' } },
  { commonStyle: { fontColor: '#5AA9E6', strokeColor: '#FF6392', fillColor: '#FFE45E' } },
  {
    commonStyle: { fontColor: '#E4FDE1', strokeColor: '#028090', fillColor: '#F45B69' },
    graph: { background: '#114B5F', gridColor: '#0B3240' },
  },
  {
    commonStyle: { fontColor: '#FEFAE0', strokeColor: '#DDA15E', fillColor: '#BC6C25' },
    graph: { background: '#283618', gridColor: '#48632C' },
  },
  {
    commonStyle: { fontColor: '#143642', strokeColor: '#0F8B8D', fillColor: '#FAE5C7' },
    edgeStyle: { strokeColor: '#A8201A' },
    graph: { background: '#DAD2D8', gridColor: '#ABA4A9' },
  },
  {},
  {
    commonStyle: { fontColor: '#1A1A1A' },
    vertexStyle: { strokeColor: '#D0CEE2', fillColor: '#FAD9D5' },
    edgeStyle: { strokeColor: '#09555B' },
  },
  {
    commonStyle: { fontColor: '#1D3557', strokeColor: '#457B9D', fillColor: '#A8DADC' },
    graph: { background: '#F1FAEE' },
  },
  {
    commonStyle: { fontColor: '#095C86', strokeColor: '#AF45ED', fillColor: '#F694C1' },
    edgeStyle: { strokeColor: '#60E696' },
  },
  { commonStyle: { fontColor: '#5C5C5C', strokeColor: '#006658', fillColor: '#21C0A5' } },
  {
    commonStyle: { fontColor: '#1A1A1A' },
    vertexStyle: { strokeColor: '#FFFFFF', fillColor: '#F08E81' },
    edgeStyle: { strokeColor: '#182E3E' },
    graph: { background: '#B0E3E6', gridColor: '#87AEB0' },
  },
  {
    commonStyle: { fontColor: '#1A1A1A' },
    vertexStyle: { strokeColor: '#909090', fillColor: '#F5AB50' },
    edgeStyle: { strokeColor: '#182E3E' },
    graph: { background: '#EEEEEE' },
  },
  {
    vertexStyle: { strokeColor: '#BAC8D3', fillColor: '#B1DDF0', fontColor: '#182E3E' },
    edgeStyle: { strokeColor: '#EEEEEE', fontColor: '#FFFFFF' },
    graph: { background: '#09555B', gridColor: '#13B4C2' },
  },
  {
    vertexStyle: { strokeColor: '#EEEEEE', fillColor: '#56517E', fontColor: '#FFFFFF' },
    edgeStyle: { strokeColor: '#182E3E' },
    graph: { background: '#FAD9D5', gridColor: '#BFA6A3' },
  },
  {
    commonStyle: { strokeColor: '#FFFFFF' },
    vertexStyle: { fillColor: '#EEEEEE', fontColor: '#1A1A1A' },
    edgeStyle: { fontColor: '#FFFFFF' },
    graph: { background: '#182E3E', gridColor: '#4D94C7' },
  },
];
