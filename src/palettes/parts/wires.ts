/** Lines that are drawn from a symbol of an electrical or hydraulic circuit have no direction. */
export const WIRES = 'newEdgeStyle={"endArrow":"none"};';
