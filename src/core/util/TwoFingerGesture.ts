/** What two fingers have done since both touched the diagram. */
export interface TwoFingerEvent {
  phase: 'start' | 'move' | 'end';
  /** How far they have spread. */
  scale: number;
  /** The middle between them, and where it was at the start; in the window. */
  clientX: number;
  clientY: number;
  startX: number;
  startY: number;
  /** The event of the platform behind it. */
  event: PointerEvent;
}

/** Recognises two fingers on an element, whatever lies in it, and follows them. */
export class TwoFingerGesture {
  private fingers = new Map<number, PointerEvent>();
  private start: { distance: number; x: number; y: number } | null = null;
  /** The pen on the screen. What touches it meanwhile, or has done so before, is the hand that holds the pen. */
  private pen: number | null = null;

  private listeners: [string, (event: any) => void][] = [
    ['pointerdown', event => this.down(event)],
    ['pointermove', event => this.move(event)],
    ['pointerup', event => this.up(event)],
    ['pointercancel', event => this.up(event)],
  ];

  constructor(
    private isInside: (target: Node) => boolean,
    private report: (event: TwoFingerEvent) => void,
    /** Called for the first finger, before it does anything: another one may follow. */
    private prepare?: () => void,
  ) {
    // Before anybody else, since elements keep the events that they deal with to themselves
    for (const [name, handler] of this.listeners) document.addEventListener(name, handler, true);
  }

  private measure(): { distance: number; x: number; y: number } {
    const [a, b] = [...this.fingers.values()];
    return {
      distance: Math.max(1, Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY)),
      x: (a.clientX + b.clientX) / 2,
      y: (a.clientY + b.clientY) / 2,
    };
  }

  private send(phase: TwoFingerEvent['phase'], event: PointerEvent): void {
    const { distance, x, y } = this.start!;
    const now = this.measure();
    this.report({
      phase,
      scale: now.distance / distance,
      clientX: now.x,
      clientY: now.y,
      startX: x,
      startY: y,
      event,
    });
  }

  private down(event: PointerEvent): void {
    if (event.pointerType === 'pen') {
      this.pen = event.pointerId;
      this.end(event);
      this.fingers.clear();
    }
    if (event.pointerType !== 'touch' || this.pen !== null || !this.isInside(event.target as Node)) return;
    // A first finger whose end was never reported
    if (event.isPrimary) this.fingers.clear();
    if (this.fingers.size === 2) return;
    this.fingers.set(event.pointerId, event);
    if (this.fingers.size < 2) {
      this.prepare?.();
      return;
    }
    this.start = this.measure();
    this.send('start', event);
  }

  private move(event: PointerEvent): void {
    if (!this.fingers.has(event.pointerId)) return;
    this.fingers.set(event.pointerId, event);
    if (this.start) this.send('move', event);
  }

  private up(event: PointerEvent): void {
    if (event.pointerId === this.pen) this.pen = null;
    if (!this.fingers.has(event.pointerId)) return;
    this.end(event);
    this.fingers.delete(event.pointerId);
  }

  private end(event: PointerEvent): void {
    if (this.start) this.send('end', event);
    this.start = null;
  }

  destroy(): void {
    for (const [name, handler] of this.listeners) document.removeEventListener(name, handler, true);
  }
}
