interface Written {
  text: string
  /** It has left. Only what the server sends back has surely arrived. */
  isSent?: boolean
}

/** What the shopper has written and has not seen in the conversation yet, in order. */
export class Outbox {
  #written: Written[] = []

  get texts(): string[] {
    return this.#written.map(({ text }) => text)
  }

  add(text: string): void {
    this.#written.push({ text })
  }

  send(send: (text: string) => void): void {
    for (const written of this.#written) {
      if (!written.isSent) send(written.text)
      written.isSent = true
    }
  }

  /** The server has sent this one back, or does not take it. */
  remove(text: string): void {
    const place = this.#written.findIndex(written => written.isSent && written.text === text)
    if (place >= 0) this.#written.splice(place, 1)
  }

  /**
   * After a lost connection: of what had left, these have arrived, by her messages in the conversation
   * then and now. The others leave once more.
   */
  requeueUndelivered(before: string[], now: string[]): void {
    const arrived = [...now]
    for (const text of before) takeOut(arrived, text)
    this.#written = this.#written
      .filter(({ text, isSent }) => !isSent || !takeOut(arrived, text))
      .map(({ text }) => ({ text }))
  }
}

function takeOut(texts: string[], text: string): boolean {
  const place = texts.indexOf(text)
  if (place >= 0) texts.splice(place, 1)
  return place >= 0
}
