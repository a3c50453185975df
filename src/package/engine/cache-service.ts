/** An in-memory cache that lives as long as its engine client. */
export class CacheService<Value> {
  private readonly items = new Map<string, Value>();

  getItem(key: string | number): Value | undefined {
    return this.items.get(String(key));
  }

  putItem(key: string | number, value: Value) {
    this.items.set(String(key), value);
  }

  removeItem(key: string | number) {
    this.items.delete(String(key));
  }

  clear() {
    this.items.clear();
  }
}
