/** Something that happened: a name and what listeners may want to know about it. */
export class qzEventObject {
  name: string;
  properties: Record<string, any> = {};
  consumed = false;

  /** The name is followed by any number of pairs of a property's name and its value. */
  constructor(name: string, ...pairs: any[]) {
    this.name = name;
    for (let i = 0; i + 1 < pairs.length; i += 2) this.properties[pairs[i]] = pairs[i + 1];
  }

  getName(): string {
    return this.name;
  }

  getProperties(): Record<string, any> {
    return this.properties;
  }

  getProperty(key: string): any {
    return Object.hasOwn(this.properties, key) ? this.properties[key] : null;
  }

  isConsumed(): boolean {
    return this.consumed;
  }

  consume(): void {
    this.consumed = true;
  }
}
