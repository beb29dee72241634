/** Random choices for tests, the same in every run. */
export class Chance {
  constructor(private state: number) {}

  /** From 0 up to, but not including, `end`. */
  below(end: number): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return (((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32) * end
  }

  one<Thing>(...things: Thing[]): Thing {
    return things[Math.floor(this.below(things.length))]!
  }
}
