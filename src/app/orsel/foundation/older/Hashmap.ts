/** A map with string keys. A number is the same key as its string. */
export class Hashmap<Value> {
  // Without a prototype, so that `get('constructor')` finds nothing.
  private entries: Record<string, Value> = Object.create(null);

  put(key: string | number, value: Value): void {
    this.entries[key] = value;
  }

  get(key: string | number): Value | null {
    return this.entries[key] ?? null;
  }

  remove(key: string | number): void {
    delete this.entries[key];
  }

  containsKey(key: string | number): boolean {
    return key in this.entries;
  }

  containsValue(value: Value): boolean {
    return this.allValues().includes(value);
  }

  allValues(): Value[] {
    return Object.values(this.entries);
  }

  allKeySet(): string[] {
    return Object.keys(this.entries);
  }

  size(): number {
    return this.allKeySet().length;
  }

  clear(): void {
    this.entries = Object.create(null);
  }

  isEmpty(): boolean {
    return this.size() === 0;
  }
}
