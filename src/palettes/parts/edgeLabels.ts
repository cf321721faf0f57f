/** Labels that are cells on an edge. */
export const edgeLabelStyle = 'edgeLabel;resizable=0;html=1';
