import { type Body, getRadius } from './Body';

const GAP = 30;
/** Up to this number, every body minds every other one; beyond that, its neighbours and some landmarks. */
const MAX_LANDMARKS = 150;
const MAX_ROUNDS = 200;
/** Large graphs get fewer landmarks and rounds: this many bonds in a round, and in all. */
const BONDS_IN_ROUND = 300_000;
const BONDS = 30_000_000;
/** The picture is at rest when nothing moves further than this. */
const REST = 0.5;
const LINE_WIDTH = 5;
/** How far bodies leave a line, each in another direction. */
const SHIFT = 10;
const GOLDEN_ANGLE = 2.4;

const getDistance = (a: Body, b: Body): number => Math.hypot(a.x - b.x, a.y - b.y);

interface Landmark {
  body: Body;
  /** How far each body should be from it. */
  distances: Float64Array;
  /** The number of bodies that it stands for. */
  weight: number;
}

/** What pulls at a body: others, how far they should be from it, and how much each counts. */
interface Bonds {
  others: Body[];
  distances: number[];
  weights: number[];
}

/**
 * Moves connected bodies until they are as far from each other as the way along their connections is long. What
 * remains is the stress.
 */
export class Stress {
  private bodies: Body[];
  private landmarks: Landmark[] = [];
  private bonds: Bonds[];

  constructor(bodies: Body[]) {
    this.bodies = bodies;
    const nearest = new Float64Array(bodies.length).fill(Number.POSITIVE_INFINITY);
    const owners = new Int32Array(bodies.length);
    const count = Math.min(bodies.length, MAX_LANDMARKS, Math.max(10, Math.floor(BONDS_IN_ROUND / bodies.length)));
    let next = 0;
    // Each landmark is the body that is furthest from those before it.
    while (this.landmarks.length < count) {
      const distances = this.measure(bodies[next]);
      const landmark = { body: bodies[next], distances, weight: 0 };
      distances.forEach((distance, i) => {
        if (distance >= nearest[i]) return;
        nearest[i] = distance;
        owners[i] = this.landmarks.length;
      });
      this.landmarks.push(landmark);
      next = nearest.reduce((furthest, distance, i) => (distance > nearest[furthest] ? i : furthest), 0);
    }
    for (const owner of owners) this.landmarks[owner].weight++;
    this.bonds = bodies.map(body => this.findBonds(body));
  }

  /** The length that a connection should have. Around bodies with many connections, there must be room for all. */
  private getLength(a: Body, b: Body): number {
    const around = (hub: Body, other: Body): number =>
      (hub.near.length * (2 * getRadius(other) + GAP / 2)) / (2 * Math.PI);
    return Math.max(getRadius(a) + getRadius(b) + GAP, around(a, b), around(b, a));
  }

  /** The lengths of the ways with the fewest steps from a body. */
  private measure(from: Body): Float64Array {
    const distances = new Float64Array(this.bodies.length).fill(Number.POSITIVE_INFINITY);
    distances[from.index] = 0;
    const reached = [from];
    for (const body of reached) {
      for (const other of body.near) {
        if (distances[other.index] !== Number.POSITIVE_INFINITY) continue;
        distances[other.index] = distances[body.index] + this.getLength(body, other);
        reached.push(other);
      }
    }
    return distances;
  }

  /** Gives bodies that lie on each other places to begin with: by their distance from two far ends. */
  spreadOut(): void {
    const [first, second] = [this.landmarks[0], this.landmarks[Math.min(1, this.landmarks.length - 1)]];
    for (const body of this.bodies) {
      // Turned a little for each, so that no two are in the same place
      body.x = first.distances[body.index] + Math.cos(body.index);
      body.y = second.distances[body.index] + Math.sin(body.index);
    }
  }

  /** Bodies in a line pull each other along it only, and never leave it. Unless they are a chain, they have to. */
  leaveLine(): void {
    const [first, ...others] = this.bodies;
    const last = others.reduce(
      (furthest, body) => (getDistance(first, body) > getDistance(first, furthest) ? body : furthest),
      first,
    );
    const [dx, dy] = [last.x - first.x, last.y - first.y];
    const length = Math.hypot(dx, dy) || 1;
    const isLine = others.every(({ x, y }) => Math.abs(dx * (y - first.y) - dy * (x - first.x)) / length < LINE_WIDTH);
    const ends = this.bodies.filter(({ near }) => near.length === 1).length;
    if (!isLine || (ends === 2 && this.bodies.every(({ near }) => near.length <= 2))) return;
    for (const body of this.bodies) {
      body.x += SHIFT * Math.cos(body.index * GOLDEN_ANGLE);
      body.y += SHIFT * Math.sin(body.index * GOLDEN_ANGLE);
    }
  }

  relax(): void {
    const rounds = Math.min(MAX_ROUNDS, BONDS / (this.landmarks.length * this.bodies.length));
    for (let round = 0; round < rounds; round++) {
      let furthest = 0;
      for (const body of this.bodies) furthest = Math.max(furthest, this.pull(body));
      if (furthest < REST) break;
    }
  }

  private findBonds(body: Body): Bonds {
    const bonds: Bonds = { others: [], distances: [], weights: [] };
    const add = (other: Body, distance: number, weight: number): void => {
      bonds.others.push(other);
      bonds.distances.push(distance);
      bonds.weights.push(weight / distance ** 2);
    };
    for (const landmark of this.landmarks) {
      const distance = landmark.distances[body.index];
      if (distance > 0) add(landmark.body, distance, landmark.weight);
    }
    if (this.landmarks.length < this.bodies.length) {
      for (const other of body.near) add(other, this.getLength(body, other), 1);
    }
    return bonds;
  }

  /** Moves a body to the middle of where the others want it. Returns how far. */
  private pull(body: Body): number {
    const { others, distances, weights } = this.bonds[body.index];
    let x = 0;
    let y = 0;
    let sum = 0;
    for (let i = 0; i < others.length; i++) {
      const other = others[i];
      const weight = weights[i];
      const dx = body.x - other.x;
      const dy = body.y - other.y;
      const length = Math.sqrt(dx * dx + dy * dy) || 1;
      x += weight * (other.x + (dx / length) * distances[i]);
      y += weight * (other.y + (dy / length) * distances[i]);
      sum += weight;
    }
    if (sum === 0) return 0;
    const moved = Math.hypot(x / sum - body.x, y / sum - body.y);
    body.x = x / sum;
    body.y = y / sum;
    return moved;
  }

  getValue(): number {
    let value = 0;
    for (const body of this.bodies) {
      const { others, distances, weights } = this.bonds[body.index];
      others.forEach((other, i) => {
        value += weights[i] * (getDistance(body, other) - distances[i]) ** 2;
      });
    }
    return value;
  }
}
