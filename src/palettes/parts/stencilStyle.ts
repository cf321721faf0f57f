/** Follows the name of the shape in the styles of the plain stencil sets. */
export const stencilStyle = ';whiteSpace=wrap;html=1;fillColor=#ffffff;strokeColor=#000000;strokeWidth=2';
