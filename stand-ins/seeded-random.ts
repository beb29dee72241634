/** Random choices for tests, the same in every run. */
export class SeededRandom {
  constructor(private state: number) {}

  decimalBelow(end: number): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    // `>>> 0` makes the mixed bits an unsigned 32-bit number, so the quotient is at least 0 and
    // below 1, and the result stays below `end`.
    return (((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32) * end
  }

  pick<Thing>(...things: Thing[]): Thing {
    return things[Math.floor(this.decimalBelow(things.length))]!
  }
}
